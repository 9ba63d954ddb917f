/*
 * Checks display sizes for both layouts, then the size of a cropped page. In each row the smallest
 * limit decides the scale, which applies to width and height alike before rounding. The phone is
 * taller than wide, while desk and tablet fall below the ratio at which the vertical column
 * becomes narrower than the screen.
 */
import { expect, test } from 'vitest';
import { fitPage, pageSize } from './fit-page.ts';

const page = { width: 1000, height: 1414 };
const phone = { width: 400, height: 800 };
const desk = { width: 1920, height: 1080 };
const tablet = { width: 1200, height: 800 };
const across = { verticalScroll: false, hozFill: false } as const;
const down = { verticalScroll: true, hozFill: false } as const;

// Two facing pages on the desk get 960 pixels each, a scale of 0.96, but the height allows only
// 1080 / 1414, about 0.764, hence 764 by 1080.
test.each([
	['a page fits the screen', page, phone, across, [400, 566]],
	['two facing pages share the screen', page, desk, { ...across, facing: true }, [764, 1080]],
	[
		'an enlarged page may be higher than the screen',
		page,
		tablet,
		{ ...across, hozFill: 1.4 },
		[792, 1120]
	],
	[
		'an enlarged page is never wider than the screen',
		page,
		phone,
		{ ...across, hozFill: 1.8 },
		[400, 566]
	],
	[
		'a small scan is at most doubled in size',
		{ width: 100, height: 150 },
		desk,
		across,
		[200, 300]
	],
	['in the vertical layout, a page is as wide as a portrait screen', page, phone, down, [400, 566]],
	[
		'in the vertical layout, a page is narrower than a landscape screen',
		page,
		desk,
		down,
		[1080, 1527]
	],
	[
		'in the vertical layout without touch, a page keeps its own size',
		page,
		tablet,
		{ ...down, wideScreen: true },
		[1000, 1414]
	],
	[
		'in the vertical layout without touch, a page can be enlarged',
		page,
		tablet,
		{ ...down, hozFill: 1.4, wideScreen: true },
		[1400, 1980]
	]
] as const)('%s', (_, size, screen, fit, [width, height]) => {
	expect(fitPage(size, screen, fit)).toEqual({ width, height });
});

// Crop edges are positions, not margins: the width is 960 - 40 = 920.
test('calculates the size of a cropped page', () => {
	const geometry = { ...page, cropLeft: 40, cropRight: 960, cropTop: 30, cropBottom: 1470 };
	expect(pageSize(geometry, true)).toEqual({ width: 920, height: 1440 });
});
