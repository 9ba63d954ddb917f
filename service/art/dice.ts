/** Random generator that returns the same numbers for the same seed. */
export class Dice {
	#state: number;

	constructor(seed: string) {
		let hash = 2166136261;
		for (let index = 0; index < seed.length; index++) {
			hash = Math.imul(hash ^ seed.charCodeAt(index), 16777619);
		}
		// Mixes the hash, since seeds that differ only in the last letter would give similar numbers.
		hash = Math.imul(hash ^ (hash >>> 16), 2246822507);
		this.#state = (hash ^ (hash >>> 13)) >>> 0;
	}

	next(): number {
		this.#state = (this.#state + 0x6d2b79f5) >>> 0;
		let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
		mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
		return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
	}

	range(from: number, to: number): number {
		return from + this.next() * (to - from);
	}

	int(from: number, to: number): number {
		return Math.floor(this.range(from, to + 1));
	}

	chance(share: number): boolean {
		return this.next() < share;
	}

	side(): 1 | -1 {
		return this.chance(0.5) ? 1 : -1;
	}

	pick<T>(list: readonly T[]): T {
		return list[Math.floor(this.next() * list.length)]!;
	}

	shuffle<T>(list: readonly T[]): T[] {
		const mixed = [...list];
		for (let index = mixed.length - 1; index > 0; index--) {
			const other = this.int(0, index);
			[mixed[index], mixed[other]] = [mixed[other]!, mixed[index]!];
		}
		return mixed;
	}
}

/** Calls `make` for each index below `count`, to repeat an element of a drawing. */
export function times<T>(count: number, make: (index: number) => T): T[] {
	return Array.from({ length: Math.max(0, Math.round(count)) }, (_, index) => make(index));
}
