import { expect, test } from 'vitest';
import { placeBeside, type Side } from './tooltip-place.ts';

const screen = { width: 390, height: 844 };
const box = { width: 160, height: 60 };
const anchorAt = (left: number, top: number) => ({ left, top, width: 44, height: 44 });

test.each<[string, Side, number, number, ReturnType<typeof placeBeside>]>([
	['above its element', 'top', 170, 400, { side: 'top', left: 112, top: 328 }],
	['to the right of its element', 'right', 20, 400, { side: 'right', left: 76, top: 400 }],
	['below if there is no space above', 'top', 170, 30, { side: 'bottom', left: 112, top: 86 }],
	['above if there is no space below', 'bottom', 170, 780, { side: 'top', left: 112, top: 708 }],
	[
		'on the left if there is no space on the right',
		'right',
		330,
		400,
		{ side: 'left', left: 158, top: 400 }
	],
	[
		'above if there is no space on either side',
		'right',
		170,
		400,
		{ side: 'top', left: 112, top: 328 }
	],
	['inside the screen near the left edge', 'top', 4, 400, { side: 'top', left: 16, top: 328 }],
	['inside the screen near the right edge', 'top', 340, 400, { side: 'top', left: 214, top: 328 }],
	['inside the screen near the lower edge', 'left', 300, 800, { side: 'left', left: 128, top: 768 }]
])('places a tooltip %s', (_, side, left, top, expected) => {
	expect(placeBeside(anchorAt(left, top), box, screen, side)).toEqual(expected);
});
