import { expect, test } from 'vitest';
import { keyAction, lensAction, swipeAction, tapAction } from './page-input.ts';

const across = { toLeft: false, verticalScroll: false };
const manga = { toLeft: true, verticalScroll: false };
const down = { toLeft: false, verticalScroll: true };

test.each([
	['ArrowRight', across, 'next'],
	['D', across, 'next'],
	['a', across, 'back'],
	['ArrowRight', manga, 'back'],
	['ArrowLeft', manga, 'next'],
	['ArrowUp', across, undefined],
	['ArrowRight', down, undefined],
	['w', down, -100],
	['ArrowDown', down, 100],
	[' ', manga, 'next'],
	[' ', down, 680],
	['Enter', down, 'toggle']
])('finds the action of the key "%s" with the settings %j', (key, flow, action) =>
	expect(keyAction(key, flow, 800)).toBe(action)
);

const hidden = {
	settings: across,
	tapNavigation: true,
	interfaceHidden: true,
	pageZoomed: false,
	zoomAtLeftEdge: false,
	zoomAtRightEdge: true
};

test.each([
	['on the right', 0.9, {}, 'next'],
	['on the left', 0.2, {}, 'back'],
	['on the right of a manga', 0.9, { settings: manga }, 'back'],
	['in the middle', 0.5, {}, 'toggle'],
	['at the side while the controls are visible', 0.9, { interfaceHidden: false }, undefined],
	['at the side in the vertical layout', 0.9, { settings: down }, 'toggle'],
	['at the side of a zoomed page that is scrolled to this edge', 0.9, { pageZoomed: true }, 'next'],
	[
		'at the side of a zoomed page that isn’t scrolled to this edge',
		0.1,
		{ pageZoomed: true },
		undefined
	],
	['at the side without tap navigation', 0.9, { tapNavigation: false }, undefined],
	['in the middle without tap navigation', 0.5, { tapNavigation: false }, 'toggle']
])('a tap %s', (_, x, change, action) => {
	expect(tapAction(x, { ...hidden, ...change })).toBe(action);
});

test('the magnifier turns pages at wider sides', () => {
	const clicks = [0.3, 0.31, 0.7].map((x) => lensAction(x, hidden));
	expect(clicks).toEqual(['back', 'toggle', 'next']);
	expect(lensAction(0.7, { ...hidden, settings: down })).toBeUndefined();
});

test.each([
	[-60, 700, false, 'next'],
	[60, 100, false, 'back'],
	[-60, 100, true, 'back'],
	[-59, 100, false, undefined],
	[-200, 701, false, undefined]
])('a swipe of %i px in %i ms (right to left: %s)', (dx, ms, toLeft, action) => {
	expect(swipeAction(dx, ms, toLeft)).toBe(action);
});
