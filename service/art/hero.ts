import { Dice } from './dice.ts';
import { light, mix, type Palette } from './palettes.ts';

const cuts = [
	'bob',
	'long',
	'spiky',
	'messy',
	'parted',
	'ponytail',
	'twintails',
	'bun',
	'curly',
	'slick',
	'bald',
	'crest',
	'braid',
	'wavy'
] as const;
export type Cut = (typeof cuts)[number];

const outfits = [
	'tee',
	'hoodie',
	'suit',
	'sailor',
	'uniform',
	'kimono',
	'armour',
	'scarf',
	'space',
	'cape'
] as const;
export type Outfit = (typeof outfits)[number];

export type Extra =
	'glasses' | 'scar' | 'patch' | 'freckles' | 'earring' | 'band' | 'plaster' | 'none';
export type Age = 'young' | 'grown' | 'old';

/** Look of a character, which stays the same in all pictures. */
export interface Hero {
	cut: Cut;
	outfit: Outfit;
	extra: Extra;
	age: Age;
	eyes: 'round' | 'sharp' | 'calm';
	beard: boolean;
	inks: Inks;
}

export interface Inks {
	skin: string;
	skinShade: string;
	hair: string;
	hairShade: string;
	hairLight: string;
	eye: string;
	line: string;
	cloth: string;
	clothShade: string;
	trim: string;
	white: string;
	blush: string;
	mouth: string;
}

const skins = ['#ffe3cf', '#fbd3b4', '#f0bd94', '#d99a6c', '#b0744a', '#7f4d30', '#5f3826'];
const hairs = ['#1d1a26', '#3a2420', '#6b3a22', '#b5652c', '#e3b04f', '#f3ead8', '#c23b2e'];
const dyes = ['#2f7fb8', '#e85d9a', '#7b5be0', '#2fae8a', '#ff8a3d', '#dfe6f5'];
const irises = ['#2f8f6b', '#2d6fd0', '#8a4fd6', '#c4771f', '#b8323a', '#3b8f9e', '#5a3a28'];

export function createHero(seed: string, palette: Palette): Hero {
	const dice = new Dice(`hero ${seed}`);
	// Series about a grandmother or grandfather get an old character.
	const age: Age = /\bnonn[ao]/.test(seed)
		? 'old'
		: dice.pick(['young', 'young', 'young', 'young', 'grown', 'grown', 'old']);
	const skin = dice.pick(skins);
	let hair = age === 'old' ? dice.pick(['#e9e6e2', '#bdb8b8', '#8d8a92']) : dice.pick(hairs);
	if (age === 'young' && dice.chance(0.4)) hair = dice.pick([...dyes, palette.accent]);
	// Replaces a hair colour with too little contrast to the skin.
	if (Math.abs(light(hair) - light(skin)) < 0.12) {
		hair = light(skin) > (age === 'old' ? 0.7 : 0.5) ? '#2a1c2a' : '#f3ead8';
	}
	const cut = dice.pick(
		cuts.filter((name) => {
			if (name === 'bald') return age === 'old';
			return age === 'young' || !['twintails', 'spiky'].includes(name);
		})
	);
	const cloth = dice.pick([
		palette.near,
		palette.mid,
		palette.accent,
		'#f4efe6',
		'#23202e',
		'#c8382f'
	]);
	const masculine = ['spiky', 'messy', 'slick', 'bald', 'crest', 'parted'].includes(cut);
	return {
		cut,
		outfit: dice.pick(outfits),
		extra: dice.pick<Extra>([
			'none',
			'none',
			'none',
			'none',
			'glasses',
			'scar',
			'freckles',
			'earring',
			'plaster',
			'band',
			'patch'
		]),
		age,
		eyes: dice.pick(age === 'young' ? ['round', 'round', 'sharp', 'calm'] : ['sharp', 'calm']),
		beard: masculine && (age === 'old' ? dice.chance(0.8) : age === 'grown' && dice.chance(0.45)),
		inks: {
			skin,
			skinShade: mix(skin, '#8a2f4a', light(skin) > 0.6 ? 0.24 : 0.3),
			hair,
			hairShade: mix(hair, '#1a0f30', 0.38),
			hairLight: mix(hair, '#ffffff', light(hair) > 0.7 ? 0.75 : 0.34),
			eye: dice.pick(irises),
			line: mix(palette.ink, '#1a0f14', 0.5),
			cloth,
			clothShade: mix(cloth, palette.ink, 0.4),
			trim: light(cloth) > 0.55 ? palette.near : mix(palette.sun, '#ffffff', 0.3),
			white: '#ffffff',
			blush: '#f2677a',
			mouth: '#8d2434'
		}
	};
}

/** Character in greys, for black-and-white pages. */
export function printed(hero: Hero): Hero {
	const { inks } = hero;
	const shade = light(inks.hair);
	const hair = shade < 0.36 ? '#121212' : shade < 0.62 ? '#8c8c8c' : '#ffffff';
	const cloth =
		light(inks.cloth) < 0.4 ? '#2a2a2a' : light(inks.cloth) < 0.65 ? '#9a9a9a' : '#f2f2f2';
	return {
		...hero,
		inks: {
			skin: light(inks.skin) < 0.5 ? '#d6d6d6' : '#ffffff',
			skinShade: light(inks.skin) < 0.5 ? '#a4a4a4' : '#cfcfcf',
			hair,
			hairShade: hair === '#121212' ? '#000000' : hair === '#ffffff' ? '#cccccc' : '#666666',
			hairLight: hair === '#121212' ? '#f0f0f0' : '#ffffff',
			eye: '#5a5a5a',
			line: '#0d0d0d',
			cloth,
			clothShade: mix(cloth, '#000000', 0.35),
			trim: light(cloth) > 0.55 ? '#2a2a2a' : '#ffffff',
			white: '#ffffff',
			blush: '#9a9a9a',
			mouth: '#1c1c1c'
		}
	};
}
