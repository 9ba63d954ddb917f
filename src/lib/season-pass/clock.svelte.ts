/** Longer than a browser's timer can wait: it would ring at once. */
const LONGEST_WAIT_MS = 2 ** 31 - 2000;

/** Now, renewed when the date that `next` tells has passed; for components. */
export class Clock {
	now = $state(Date.now());

	constructor(next: () => string | undefined) {
		$effect(() => {
			const wait = Date.parse(next() ?? '') - Date.now();
			if (!(wait >= 0 && wait < LONGEST_WAIT_MS)) return;
			// Dates count to the second.
			const timer = setTimeout(() => (this.now = Date.now()), wait + 1000);
			return () => clearTimeout(timer);
		});
	}
}
