import sharp from 'sharp';
import type { Room } from './balloons.ts';
import { type Cast, castOf } from './covers.ts';
import { Dice } from './dice.ts';
import { printed } from './hero.ts';
import { chooseGrid, layPanels, type Panel } from './layouts.ts';
import { letterTitle } from './lettering.ts';
import { linesFor } from './lines.ts';
import { light, paper, paperNight } from './palettes.ts';
import { chooseShot, drawPanel } from './panels.ts';
import { drawScene, type SceneName } from './scenes.ts';
import { box, Sheet, svg } from './sheet.ts';
import type { ShotName } from './shots.ts';
import { drawStrip } from './strips.ts';
import { settingOf, shareTalk } from './talk.ts';
import type { DrawnPage, PageSpec } from './types.ts';

const width = 450;
const height = 675;
/** Pixels per unit of the drawing. */
const scale = 2;
const frame: Room = { left: 22, top: 24, right: width - 22, bottom: height - 24 };
const border = 5;

function titlePage(
	sheet: Sheet,
	dice: Dice,
	cast: Cast,
	setting: SceneName,
	title: string
): string {
	const inset = {
		x: frame.left + 16,
		y: frame.top + 16,
		width: frame.right - frame.left - 32,
		height: 190
	};
	const how = {
		font: 'black',
		warp: 'straight',
		paint: 'logo',
		poster: true,
		align: 0.5,
		bounce: false
	} as const;
	const { drawing, area } = letterTitle(sheet, title, how, cast.palette, inset, true);
	const stage = {
		...cast,
		sheet,
		dice,
		width,
		height,
		top: area.y + area.height,
		bottom: frame.bottom,
		x: width / 2,
		words: title
	};
	const path = svg`M${frame.left} ${frame.top}H${frame.right}V${frame.bottom}H${frame.left}Z`;
	const name = dice.pick<SceneName>([setting, 'halo', 'rivals', 'flash', 'card']);
	return `<g clip-path="${sheet.clip(path)}">${drawScene(name, stage)}</g>${drawing}<path d="${path}" fill="none" stroke="#0d0d0d" stroke-width="2.6"/>`;
}

function closing(sheet: Sheet, cast: Cast, { inner }: Panel): string {
	const how = {
		font: 'black',
		warp: 'straight',
		paint: 'sticker',
		poster: false,
		align: 0.5,
		bounce: false
	} as const;
	const wide = (inner.right - inner.left) * 0.8;
	const area = {
		x: inner.left + (inner.right - inner.left - wide) / 2,
		y: inner.top + 12,
		width: wide,
		height: (inner.bottom - inner.top) * 0.4
	};
	return letterTitle(sheet, 'Fine del capitolo', how, cast.palette, area, true).drawing;
}

function pageDrawing(spec: PageSpec): string {
	const { seed, chapter = 1, page, pages, style, title } = spec;
	const dice = new Dice(`page ${seed} ${chapter} ${page}`);
	const sheet = new Sheet(width, height);
	const manga = style === 'manga';
	const series = castOf(seed);
	const cast: Cast = manga
		? { palette: paper, hero: printed(series.hero), rival: printed(series.rival) }
		: {
				...series,
				palette: {
					...series.palette,
					title: light(series.palette.title) > 0.8 ? series.palette.title : '#ffffff'
				}
			};
	// Dark colours for some of the panels, so that the page has more contrast.
	const night: Cast = manga
		? { ...cast, palette: paperNight }
		: {
				...cast,
				palette: { ...cast.palette, sky: [cast.palette.ink, cast.palette.near, cast.palette.mid] }
			};
	const setting = settingOf(seed, title, page);
	const ground = box(0, 0, width, height, '#ffffff');
	if (page === 0)
		return sheet.finish(ground + titlePage(sheet, dice, cast, setting, title), width * scale);
	const last = page === pages - 1;
	const talk = spec.lines.length ? spec.lines : linesFor(`${seed} ${chapter}`, page - 1, 4);
	const panels = layPanels(dice, chooseGrid(dice, talk.length + (last ? 1 : 0)), frame, manga, 9);
	const play = { sheet, dice, setting, toLeft: manga };
	const speaking = last ? panels.length - 1 : panels.length;
	const shares = shareTalk(
		panels
			.slice(0, speaking)
			.map(
				({ inner }) => (inner.right - inner.left) * (inner.bottom - inner.top) * dice.range(0.6, 1)
			),
		Math.min(talk.length, speaking * 2)
	);
	let at = 0;
	const used: ShotName[] = [];
	const drawn = panels.map((panel, index) => {
		if (last && index === speaking) {
			return (
				drawPanel({ ...play, cast: night }, panel, 'silence', []) + closing(sheet, night, panel)
			);
		}
		const said = talk.slice(at, (at += shares[index]!));
		const name = chooseShot(dice, panel, index === 0, said.length, used);
		used.push(name);
		const turned =
			index % 2 && dice.chance(0.5) ? { ...cast, hero: cast.rival, rival: cast.hero } : cast;
		const lit = ['place', 'silence'].includes(name) && dice.chance(0.5) ? night : turned;
		return drawPanel({ ...play, cast: lit }, panel, name, said);
	});
	return sheet.finish(ground + drawn.join(''), width * scale);
}

/** Cuts a drawing into horizontal strips, from top to bottom. */
async function slice(drawing: string, tall: number): Promise<Buffer[]> {
	const { data, info } = await sharp(Buffer.from(drawing))
		.removeAlpha()
		.raw()
		.toBuffer({ resolveWithObject: true });
	const count = Math.ceil(info.height / tall);
	const row = info.width * info.channels;
	return Promise.all(
		Array.from({ length: count }, (_, index) => {
			const top = index * tall;
			const rows = Math.min(tall, info.height - top);
			const part = data.subarray(top * row, (top + rows) * row);
			return sharp(part, { raw: { width: info.width, height: rows, channels: info.channels } })
				.webp({ quality: 80, effort: 0 })
				.toBuffer();
		})
	);
}

export async function drawPage(spec: PageSpec): Promise<DrawnPage> {
	if (spec.style === 'strip') {
		const strip = drawStrip(spec);
		return {
			slices: await slice(strip.drawing, 600),
			width: strip.width,
			height: strip.height,
			cropLeft: 0,
			cropRight: strip.width,
			cropTop: 0,
			cropBottom: strip.height
		};
	}
	return {
		slices: await slice(pageDrawing(spec), 450),
		width: width * scale,
		height: height * scale,
		cropLeft: (frame.left - border) * scale,
		cropRight: (frame.right + border) * scale,
		cropTop: (frame.top - border) * scale,
		cropBottom: (frame.bottom + border) * scale
	};
}
