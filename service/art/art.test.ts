/*
 * Checks the generated artwork by measuring the rendered pictures instead of comparing them with
 * stored ones. The tests cover repeatable covers, titles that stay inside their area, and page
 * slices that fit together. A change of style therefore passes as long as these rules hold.
 */
import sharp from 'sharp';
import { expect, it } from 'vitest';
import { drawCover, drawPage, type PageSpec } from './index.ts';
import { chooseTreatment, letterTitle } from './lettering.ts';
import { Dice } from './dice.ts';
import { palettes } from './palettes.ts';
import { Sheet } from './sheet.ts';

/**
 * Covers the extremes of fitting: a tiny title, accents above capitals, one long word that has no
 * space to break at, and titles of many words.
 */
const titles = [
	'Io',
	'È già domani',
	'Precipitevolissimevolmente',
	'La straordinaria vita di chi non dormiva mai',
	'Il re dei ladri e la casa delle tre lune in fondo al mare'
];

it('draws the same picture for the same seed, and another for another volume', async () => {
	const spec = { seed: 'luna', title: 'Luna Storta', kind: 'manga', volume: 2 } as const;
	const [first, again, next] = await Promise.all([
		drawCover(spec),
		drawCover(spec),
		drawCover({ ...spec, volume: 3 })
	]);
	expect(first.data.equals(again.data)).toBe(true);
	expect(first.data.equals(next.data)).toBe(false);
	expect(await sharp(first.data).metadata()).toMatchObject({ width: 480, height: 720 });
});

it.each(titles)('keeps the letters of "%s" inside their area', async (title) => {
	// Each seed picks its own treatment and palette, so `palettes` needs at least 12 entries.
	for (let seed = 0; seed < 12; seed++) {
		const sheet = new Sheet(400, 600);
		const how = chooseTreatment(new Dice(`${seed}`), 'comics');
		const room = { x: 18, y: 20, width: 364, height: 200 };
		const { drawing } = letterTitle(sheet, title, how, palettes[seed]!, room, true);
		// Cuts away the transparent border, so that what remains is the bounding box of the
		// visible letters.
		const { info } = await sharp(Buffer.from(sheet.finish(drawing)))
			.trim({ background: '#00000000', threshold: 1 })
			.raw()
			.toBuffer({ resolveWithObject: true });
		// sharp reports the trimmed offsets as negative numbers: -18 means that the letters start
		// at x = 18.
		const left = -(info.trimOffsetLeft ?? 0);
		const top = -(info.trimOffsetTop ?? 0);
		// Shown when a check fails, so that the seed and treatment can be drawn again.
		const place = `${seed} ${JSON.stringify(how)}`;
		// Allows 6 pixels on each side: the letters may span x from 12 to 388 (18 + 364 + 6).
		expect(left, place).toBeGreaterThanOrEqual(room.x - 6);
		expect(left + info.width, place).toBeLessThanOrEqual(room.x + room.width + 6);
		expect(top, place).toBeGreaterThanOrEqual(room.y - 6);
		expect(top + info.height, place).toBeLessThanOrEqual(room.y + room.height + 6);
	}
});

it.each<Pick<PageSpec, 'style' | 'page'>>([
	{ style: 'manga', page: 0 },
	{ style: 'manga', page: 3 },
	{ style: 'comics', page: 7 },
	{ style: 'strip', page: 4 }
])('cuts a $style page into slices that add up to its height', async ({ style, page }) => {
	const drawn = await drawPage({
		seed: 'faro',
		page,
		pages: 8,
		style,
		title: 'Il Faro',
		lines: ['Chi è là?', 'Nessuno!']
	});
	const sizes = await Promise.all(drawn.slices.map((slice) => sharp(slice).metadata()));
	expect(sizes.every(({ width }) => width === drawn.width)).toBe(true);
	// Slices are stacked vertically, so a missing or overlapping row of pixels would change this
	// sum.
	expect(sizes.reduce((sum, { height }) => sum + height, 0)).toBe(drawn.height);
	expect(drawn.cropLeft).toBeLessThan(drawn.cropRight);
	expect(drawn.cropBottom).toBeLessThanOrEqual(drawn.height);
});
