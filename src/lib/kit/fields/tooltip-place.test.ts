import { expect, test } from 'vitest';
import { placeBeside, type Side } from './tooltip-place.ts';

const screen = { width: 390, height: 844 };
const box = { width: 160, height: 60 };
const anchorAt = (left: number, top: number) => ({ left, top, width: 44, height: 44 });

test.each<[string, Side, number, number, ReturnType<typeof placeBeside>]>([
	['above', 'top', 170, 400, { side: 'top', left: 112, top: 328 }],
	['beside', 'right', 20, 400, { side: 'right', left: 76, top: 400 }],
	['no room above: below', 'top', 170, 30, { side: 'bottom', left: 112, top: 86 }],
	['no room below: above', 'bottom', 170, 780, { side: 'top', left: 112, top: 708 }],
	['no room at the right: left', 'right', 330, 400, { side: 'left', left: 158, top: 400 }],
	['no room at either side: above', 'right', 170, 400, { side: 'top', left: 112, top: 328 }],
	['near the left edge', 'top', 4, 400, { side: 'top', left: 16, top: 328 }],
	['near the right edge', 'top', 340, 400, { side: 'top', left: 214, top: 328 }],
	['near the lower edge', 'left', 300, 800, { side: 'left', left: 128, top: 768 }]
])('%s', (_, side, left, top, expected) => {
	expect(placeBeside(anchorAt(left, top), box, screen, side)).toEqual(expected);
});
