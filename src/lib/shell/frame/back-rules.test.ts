import { expect, test } from 'vitest';
import { chooseBackAnswer } from './back-rules.ts';

const home = {
	locked: false,
	playing: false,
	dismissible: false,
	route: '/home',
	popupOpen: false,
	warned: false
};

test.each([
	['the first press on the home page shows a warning', {}, 'warn'],
	['the second press on the home page exits the app', { warned: true }, 'exit'],
	[
		'a popup on the home page is closed before the app exits',
		{ popupOpen: true, warned: true },
		'back'
	],
	['playing media is stopped before the app exits', { playing: true, warned: true }, 'stop-media'],
	['a locked back button does nothing', { locked: true, playing: true }, 'nothing'],
	['a dismissible popup is closed', { dismissible: true }, 'dismiss'],
	['other pages return to the previous page', { route: '/library/[...page]', warned: true }, 'back']
])('%s', (_, change, answer) => {
	expect(chooseBackAnswer({ ...home, ...change })).toBe(answer);
});
