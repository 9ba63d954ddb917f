/** How long work in the background may hold the page, in ms. */
const SLICE = 8;

/** Counted over all such work together, since one piece may follow another without a pause. */
let begin = 0;

/** Lets the page draw and answer taps. */
export async function freeMoment(): Promise<void> {
	if ('scheduler' in globalThis && scheduler.yield) await scheduler.yield();
	else await new Promise((resolve) => setTimeout(resolve));
	begin = performance.now();
}

/** Handles each item, with a pause whenever the page was held for a slice. */
export async function inSlices<T>(items: readonly T[], handle: (item: T) => void): Promise<void> {
	for (const item of items) {
		handle(item);
		if (performance.now() - begin > SLICE) await freeMoment();
	}
}
