/** Draws the app's own large illustrations into static, with the drawing code of the stand-in service. */
import { mkdirSync } from 'node:fs';
import { dirname, join } from 'node:path';
import sharp, { type Sharp } from 'sharp';

import { bust } from '../service/art/bust.ts';
import { Dice } from '../service/art/dice.ts';
import type { Mood } from '../service/art/face.ts';
import { createHero } from '../service/art/hero.ts';
import { type Palette, palettes } from '../service/art/palettes.ts';
import { drawScene, type SceneName } from '../service/art/scenes.ts';
import { drawCover, drawEmblem } from '../service/art/index.ts';
import { put, Sheet } from '../service/art/sheet.ts';
import { editorNames } from '../service/seed/editors.ts';
import { slug } from '../service/seed/slug.ts';

const night: Palette = {
	sky: ['#12103a', '#4a37a8', '#b48cf0'],
	sun: '#ffdf9a',
	far: '#8a6fe0',
	mid: '#4d3aa8',
	near: '#251c66',
	ink: '#0f0c2a',
	accent: '#febb4f',
	title: '#f5f3ff'
};
const dusk = palettes[1]!;
const blaze = palettes[3]!;
const blood = palettes[4]!;
const day = palettes[6]!;
const gold = palettes[7]!;
const blossom = palettes[9]!;
const sunset = palettes[11]!;
const neon = palettes[14]!;
const plum: Palette = {
	sky: ['#2a0f2e', '#6f215e', '#ab6d45'],
	sun: '#ffdf9a',
	far: '#9a4f5e',
	mid: '#6f215e',
	near: '#3a1238',
	ink: '#1a0a1e',
	accent: '#febb4f',
	title: '#fff3d9'
};
const harbour = palettes[19]!;

/** Path, scene, size in px, colours, horizontal centre of the subject (0 to 1), random seed. */
type Entry = [string, SceneName, [number, number], Palette?, number?, string?];

const carousel = (kind: string, scene: SceneName, colours: Palette, seed?: string): Entry => [
	`collections/${kind}/carousel_${kind === 'italiano' ? 'italiani' : kind}`,
	scene,
	[352, 528],
	colours,
	0.5,
	seed
];

const entries: Entry[] = [
	['background/vorlan_portal', 'door', [1600, 1000], night, 0.5],
	['background/vorlan_portal_mobile', 'door', [780, 1300], night, 0.5],
	['onboarding/cover_landing', 'islands', [1600, 1000], night, 0.68],
	['onboarding/cover_mobile', 'islands', [780, 1300], night],
	['onboarding/mobile_bg_1_landing', 'town', [780, 1500], night],
	['onboarding/tablet_bg_1_landing', 'town', [1500, 1100], night],
	['onboarding/mobile_bg_2_landing', 'room', [780, 1500], night],
	['onboarding/tablet_bg_2_landing', 'room', [1500, 1100], night],
	['placeholders/placeholder-cover', 'mountains', [1280, 480], night, 0.7],
	['placeholders/placeholder-editor-banner', 'rooftop', [1280, 480], night, 0.7],
	['editors/serie-card', 'glances', [720, 400], night],
	['mirovale/mirovale_collection_banner', 'balloons', [1280, 420], sunset, 0.75],
	['mirovale/freemiro_banner', 'relic', [1280, 460], dusk, 0.78, 'gift'],
	['seasonal-pass/default/introBg', 'islands', [780, 1300], night],
	['shop/coin_shop_subscription_banner', 'train', [1000, 400], plum, 0.7],
	['updates/2024_01_A/coinCartSocial_background_intro', 'balloons', [720, 720], night],
	['updates/2024_02_A/calendar_digital', 'hill', [720, 720], night],
	['updates/common/coinCartSocial_background_steps', 'planet', [720, 720], night],
	['promotions/bd-jpop/banner_promo_bd_jpop_mobile', 'duel', [720, 480], blaze],
	['promotions/bd-jpop/banner_promo_bd_jpop_tablet', 'duel', [1280, 480], blaze],
	['promotions/mirovale/banner_promo_miro_mobile', 'rocket', [720, 480], sunset],
	['promotions/mirovale/banner_promo_miro_tablet', 'rocket', [1280, 480], sunset],
	['category/Manga', 'petals', [480, 320], blossom],
	['category/Comics', 'rooftop', [480, 320], blaze],
	['category/Italiano', 'town', [480, 320], day],
	['category/Webcomic', 'room', [480, 320], harbour],
	['category/Manhwa', 'duel', [480, 320], dusk],
	['category/Manhua', 'dragon', [480, 320], blood],
	['category/Graphic Novel', 'lamplight', [480, 320], night],
	['category/Girandola', 'ghost', [480, 320], neon],
	carousel('comics', 'leap', blaze),
	carousel('subscription', 'balloons', night),
	carousel('manga', 'petals', blossom),
	carousel('tuonoblu', 'rocket', blood),
	carousel('lanterna', 'beacon', harbour),
	carousel('girandola', 'flash', gold, 'capriola'),
	carousel('mirovale', 'islands', sunset),
	carousel('kessandra', 'planet', neon),
	carousel('italiano', 'town', day)
];

async function save(path: string, picture: Sharp) {
	const file = join('static/images', `${path}.webp`);
	mkdirSync(dirname(file), { recursive: true });
	await picture.webp({ quality: 76, effort: 6 }).toFile(file);
}

for (const [path, scene, [pixels, tall], palette = night, x = 0.5, seed = path] of entries) {
	// Scenes are composed for heights of about 600 (portrait) and 420 (landscape).
	const height = tall > pixels ? 600 : 420;
	const width = (height * pixels) / tall;
	const sheet = new Sheet(width, height);
	// Height of the ground, in px. Popups cover the lower part of the "door" scene, so its ground is
	// higher.
	const floor = scene !== 'door' ? 10 : tall > pixels ? 380 : 76;
	const drawing = drawScene(scene, {
		sheet,
		palette,
		dice: new Dice(seed),
		hero: createHero(seed, palette),
		rival: createHero(`${seed} rival`, palette),
		width,
		height,
		top: 10,
		bottom: height - floor,
		x: width * x,
		words: seed
	});
	await save(path, sharp(Buffer.from(sheet.finish(drawing, pixels))));
}

/** Characters of the welcome screen. */
const greeters: [name: string, seed: string, Mood, turn: number, Palette][] = [
	['left', 'welcome 1', 'happy', 0.6, harbour],
	['middle', 'welcome 2', 'joy', 0, night],
	['right', 'welcome 3', 'grin', -0.6, blaze]
];
for (const [name, seed, mood, turn, palette] of greeters) {
	const sheet = new Sheet(300, 360);
	const person = put(bust(sheet, createHero(seed, palette), { mood, turn }), 150, 130, 1.2);
	await save(`welcome/character/${name}`, sharp(Buffer.from(sheet.finish(person, 480))));
}

for (const name of editorNames) {
	// Mirovale has its own logo.
	if (name === 'Mirovale') continue;
	const { data } = await drawEmblem(slug(name), name);
	await save(`editors/${slug(name)}`, sharp(data).resize(288));
}

/** Fan of five covers, the middle one in front. */
const hand = ['Volpe Bianca', 'Oltremare', 'Luna Storta', 'Il Faro', 'Treno Zero'];
const cards = await Promise.all(
	hand.map(async (title, index) => {
		const { data } = await drawCover({ seed: `hand ${title}`, title }, 200);
		const corners = '<svg width="200" height="300"><rect width="200" height="300" rx="16"/></svg>';
		const card = await sharp(data)
			.composite([{ input: Buffer.from(corners), blend: 'dest-in' }])
			.png()
			.toBuffer();
		const away = index - 2;
		const input = await sharp(card)
			.rotate(away * 7, { background: '#0000' })
			.png()
			.toBuffer();
		return { input, left: 294 + away * 130 - Math.abs(away) * 14, top: 10 + away ** 2 * 14 };
	})
);
await save(
	'collections/subscription/cancel_sub_series',
	sharp({ create: { width: 800, height: 412, channels: 4, background: '#0000' } }).composite(
		[0, 4, 1, 3, 2].map((index) => cards[index]!)
	)
);
