/*
 * Keeps the colour sets that drawings are tinted with, and the arithmetic on single colours. A set
 * is written as ten hex colours in one string and split by position into its roles. One set is
 * drawn by dice from the coloured list; the two grey ones stand outside that list. Mixing and
 * brightness read digits at fixed places, so both need colours in the form `#rrggbb`.
 */
import type { Dice } from './dice.ts';

/** Colours of a drawing by role; `far`, `mid` and `near` are layers of a landscape. */
export interface Palette {
	sky: [top: string, middle: string, low: string];
	sun: string;
	far: string;
	mid: string;
	near: string;
	ink: string;
	accent: string;
	title: string;
}

/**
 * The order of the words is the contract: three sky colours from top to low, then sun, far, mid,
 * near, ink, accent and title. The cast to a tuple of ten checks nothing at run time, so a string
 * of nine words would compile and leave `title` undefined.
 */
const palette = (colours: string): Palette => {
	const [top, middle, low, sun, far, mid, near, ink, accent, title] = colours
		.split(' ')
		.map((colour) => `#${colour}`) as [
		string,
		string,
		string,
		string,
		string,
		string,
		string,
		string,
		string,
		string
	];
	return { sky: [top, middle, low], sun, far, mid, near, ink, accent, title };
};

export const palettes: Palette[] = [
	palette('1a0838 5b21a6 c07bf0 ffe3f6 9257dc 5c2ba2 2c1166 12051f ff7ac6 ffe8fb'),
	palette('2a0f4a b42c8c ff7aa0 ffe08a d8479e 8a2580 3c1158 1a0730 ffd166 fff1d0'),
	palette('05304a 0f7f8f 93e4d0 fff2b3 52bcb6 17808d 0b4459 041d2b ff8a5c fff6cf'),
	palette('3a1150 e2455e ffb65f fff0b8 cb4a70 7f2b64 3e1549 1b0926 3fd6c8 fff4cc'),
	palette('16161f 45202b d0253a f5ead6 861f2e 47161f 20111a 0b070c f5c84c ffffff'),
	palette('0d3327 2f8159 cfe48d fff3a6 72b57d 317d57 154a3b 08221b ff9f45 fff8cc'),
	palette('1f78cf 78c7f5 eefaff ffffff a2d4ee 5199cb 1f5189 0c2546 ff5a4e ffe45c'),
	palette('ffb000 ffc93d ffe9ab e5383b f39b2f 2b7ca3 0d4b70 042239 e5383b fff8e0'),
	palette('f3dfc4 f9ecda fff7ec d8243c e7b397 b7534c 5e1f2b 280c15 1f7a82 fffaf0'),
	palette('ff9fc2 ffc9d8 fff0e6 ffffff f4a0c0 c576b6 6f4a96 2f1d4c ffd25c ffffff'),
	palette('7fdcc3 c3f3dd fffbe2 ff9468 7dcfba 3ca498 1e6270 0f303c ff6b6b fffdf0'),
	palette('52173a e8603a ffc873 fff3cf cf5238 90323a 4a1832 200a1c 35b6b4 fff1cc'),
	palette('0c1a40 3b66b8 cce7ff f6fcff 93b8ea 4b75c0 213f84 091534 ff4f79 f4fbff'),
	palette('0c1410 24481f 97dd3a eeff7a 559a24 28581e 132c11 060b07 ff4593 f2ffc4'),
	palette('0b0a2a 33208c 12cfe0 ff3ea5 433fc4 2c2589 151247 070520 ffe14d ffffff'),
	palette('2e1b15 84502f ecbd7d fff2d4 bd8452 7d4c31 44271d 1c0e0a 4fc1b2 fff0d2'),
	palette('d91f3a ee4a3f ff8a55 ffecc9 bb1b38 7f1333 400a25 1b0412 ffd23f fff3da'),
	palette('5546cf 9d90f3 ebe5ff dcff66 8678e6 5a4ac4 2e2282 140d42 ff6f61 f4ffcf'),
	palette('20242d 59626f d2d7de ffd400 8b94a1 4d5562 282d37 0e1116 ffd400 ffffff'),
	palette('0c3a4b 1f7079 ffab8a ffe6c9 3f8f93 1d6069 0f3a48 051c26 ff6d5a ffeedd')
];

/** Greys for black-and-white pages. */
export const paper: Palette = palette(
	'8e8e8e dedede ffffff ffffff d4d4d4 969696 383838 0e0e0e e8e8e8 ffffff'
);
/** Darker greys for panels at night. */
export const paperNight: Palette = palette(
	'0c0c0c 242424 6a6a6a ffffff 5e5e5e 343434 1a1a1a 060606 d8d8d8 ffffff'
);

export const choosePalette = (dice: Dice): Palette => dice.pick(palettes);

/**
 * `at` counts the leading `#`, so 1, 3 and 5 give red, green and blue. In `#1a0838`, 3 reads `08`
 * and gives 8.
 */
const channel = (colour: string, at: number) => parseInt(colour.slice(at, at + 2), 16);

/**
 * Moves each channel from `from` towards `to`: share 0 gives the first colour, 1 the second. Black
 * to white at 0.25 gives 63.75 per channel, rounded to 64, so `#404040`. Shares are expected
 * within 0 to 1, as nothing clamps the result.
 */
export function mix(from: string, to: string, share: number): string {
	const parts = [1, 3, 5].map((at) => {
		const value = channel(from, at);
		const mixed = Math.round(value + (channel(to, at) - value) * share);
		// Without the padding a channel of 10 would be the single digit `a` and move the digits
		// after it out of place.
		return mixed.toString(16).padStart(2, '0');
	});
	return `#${parts.join('')}`;
}

/** Perceived brightness from 0 to 1. */
export const light = (colour: string): number =>
	(channel(colour, 1) * 0.299 + channel(colour, 3) * 0.587 + channel(colour, 5) * 0.114) / 255;
