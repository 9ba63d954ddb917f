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
	['the first press on the home page warns', {}, 'warn'],
	['the second one leaves', { warned: true }, 'exit'],
	['a popup over the home page closes first', { popupOpen: true, warned: true }, 'back'],
	['media stop first, and do not arm the exit', { playing: true, warned: true }, 'stop-media'],
	['a locked button does nothing', { locked: true, playing: true }, 'nothing'],
	['what is open by a flag closes', { dismissible: true }, 'dismiss'],
	['help with the sign-in leads to the sign-in', { route: '/forgot-password' }, 'login'],
	['other pages go back', { route: '/library/[...page]', warned: true }, 'back']
])('%s', (_, change, answer) => {
	expect(chooseBackAnswer({ ...home, ...change })).toBe(answer);
});
