import { currentTime } from '#lib/core/app-return.ts';

/** Browsers can't handle longer timeouts and would fire them at once. */
const LONGEST_WAIT_MS = 2 ** 31 - 2000;

/**
 * Reactive current time that updates when the date returned by `next` has passed. For use in components.
 */
export class Clock {
	now = $state(Date.now());

	constructor(next: () => string | undefined) {
		$effect(() => {
			const end = Date.parse(next() ?? '');
			// Timers are suspended while the phone sleeps, so the date may have passed when the app returns.
			const wait = end - currentTime();
			if (!(end >= this.now && wait < LONGEST_WAIT_MS)) return;
			// Waits a second longer, because dates are compared without their milliseconds.
			const timer = setTimeout(() => (this.now = Date.now()), wait + 1000);
			return () => clearTimeout(timer);
		});
	}
}
