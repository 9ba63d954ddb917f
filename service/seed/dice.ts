/** Random generator that returns the same values at every start. */
export interface Dice {
	/** Random number from 0 (inclusive) to 1 (exclusive). */
	next(): number;
	/** Random integer between `low` and `high`, both inclusive. */
	between(low: number, high: number): number;
	/** Returns true with a probability of `percent`. */
	chance(percent: number): boolean;
	pick<T>(items: readonly T[]): T;
	/** Picks different items in random order. */
	some<T>(items: readonly T[], count: number): T[];
}

export function dice(seed: string): Dice {
	let state = 2166136261;
	for (const letter of seed) state = Math.imul(state ^ letter.codePointAt(0)!, 16777619);
	const next = () => {
		state = (state + 0x6d2b79f5) | 0;
		let value = Math.imul(state ^ (state >>> 15), 1 | state);
		value = (value + Math.imul(value ^ (value >>> 7), 61 | value)) ^ value;
		return ((value ^ (value >>> 14)) >>> 0) / 4294967296;
	};
	const between = (low: number, high: number) => low + Math.floor(next() * (high - low + 1));
	return {
		next,
		between,
		chance: (percent) => next() * 100 < percent,
		pick: (items) => items[between(0, items.length - 1)]!,
		some(items, count) {
			const rest = [...items];
			const taken = [];
			while (taken.length < count && rest.length) {
				taken.push(...rest.splice(between(0, rest.length - 1), 1));
			}
			return taken;
		}
	};
}
