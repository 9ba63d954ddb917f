/**
 * Returns a function that calculates the edit distance to another text with Myers' bit-parallel
 * algorithm, which is fast enough for all words of the catalogue. Only the first 32 characters of `text`
 * are used.
 */
export function editsTo(text: string): (other: string) => number {
	const length = Math.min(text.length, 32);
	const last = 1 << (length - 1);
	/** Bit mask of the positions of each character, by char code. */
	const places = new Int32Array(0x10000);
	for (let i = 0; i < length; i++) places[text.charCodeAt(i)]! |= 1 << i;

	return (other) => {
		let distance = length;
		let more = -1;
		let less = 0;
		for (let i = 0; i < other.length; i++) {
			const same = places[other.charCodeAt(i)]!;
			const vertical = same | less;
			const horizontal = same | (((same & more) + more) ^ more);
			let up = less | ~(horizontal | more);
			const down = more & horizontal;
			if (up & last) distance++;
			if (down & last) distance--;
			up = (up << 1) | 1;
			more = (down << 1) | ~(vertical | up);
			less = up & vertical;
		}
		return distance;
	};
}
