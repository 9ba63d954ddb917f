import { expect, test } from 'vitest';
import { asGround, groundColours, prominentColours, strongColours } from './cover-palette.ts';

/** Returns a colour with a saturation just above `strength` (0 to 10). */
const strong = (strength: number, at = 0) => [at, at, at + Math.ceil(strength * 25.5)];

test.each([
	['enough saturated colours', [7, 8, 7, 9, 10], [7, 8, 7, 9]],
	['few saturated colours', [7, 5, 8, 5, 5, 6, 4], [7, 5, 8, 5]],
	['mostly pale colours', [1, 3, 2, 8], [3, 8]],
	['only grey colours', [0, 1, 2], []]
])('selects the palette of a cover with %s', (_, found, kept) => {
	expect(strongColours(found.map((strength) => strong(strength)))).toEqual(
		kept.map((strength) => strong(strength))
	);
});

test('counts rounded colours', () => {
	const pixel = (red: number) => [red, 250, 27, 255];
	const pixels = [50, 60, 200, 250, 210, 230].flatMap(pixel);
	const colours = prominentColours(pixels, { amount: 2, group: 55 });
	expect(colours).toEqual([
		[220, 255, 0],
		[55, 255, 0]
	]);
});

test.each([[[255, 255, 255]], [[250, 220, 40]], [[220, 0, 0]], [[90, 140, 255]], [[40, 30, 60]]])(
	'secondary text is readable on %j',
	(colour) => {
		const light = ([red, green, blue]: number[]) => {
			const [r, g, b] = [red!, green!, blue!].map((channel) =>
				channel <= 10 ? channel / 3295 : ((channel / 255 + 0.055) / 1.055) ** 2.4
			);
			return 0.2126 * r! + 0.7152 * g! + 0.0722 * b! + 0.05;
		};
		const quiet = [170, 166, 200];
		expect(light(quiet) / light(asGround(colour))).toBeGreaterThanOrEqual(4.5);
	}
);

test('returns five background colours or none', () => {
	const average = 'rgb(1, 2, 3)';
	const one = { backgroundColors: ['rgb(90, 0, 0)', average] };
	expect(groundColours(one)).toEqual(['rgb(90, 0, 0)', ...Array(4).fill(average)]);
	expect(groundColours({ backgroundColors: [] })).toEqual([]);
});
