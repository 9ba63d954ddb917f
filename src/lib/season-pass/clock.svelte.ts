/** Browsers can't handle longer timeouts and would fire them at once. */
const LONGEST_WAIT_MS = 2 ** 31 - 2000;

/**
 * Reactive current time that updates when the date returned by `next` has passed. For use in components.
 */
export class Clock {
	now = $state(Date.now());

	constructor(next: () => string | undefined) {
		$effect(() => {
			const wait = Date.parse(next() ?? '') - Date.now();
			if (!(wait >= 0 && wait < LONGEST_WAIT_MS)) return;
			// Waits a second longer, because dates are compared without their milliseconds.
			const timer = setTimeout(() => (this.now = Date.now()), wait + 1000);
			return () => clearTimeout(timer);
		});
	}
}
