/** Maps keys, taps and swipes to actions of the reader. */
import type { ReaderSettings } from '#lib/core/records.ts';
import type { Reader } from '../reader.svelte.ts';
import type { Direction } from './turn-page.ts';

type Side = 'left' | 'right';
type Flow = Pick<ReaderSettings, 'toLeft' | 'verticalScroll'>;

/**
 * Elements that handle keys themselves. The page slider in the toolbar isn't included, because arrow keys
 * also turn pages there.
 */
const TYPING = 'input:not(.bar *), textarea, select, [contenteditable], [role=dialog]';

/** Whether an event belongs to the pages and not to an input or popup above them. */
export const isForPages = ({ target }: Event) =>
	!(target instanceof Element && target.closest(TYPING)) &&
	!document.querySelector('[aria-modal=true]');

const SWIPE_PX = 60;
const SWIPE_MS = 700;

/** In right-to-left reading, the next page is on the left. */
export const toward = (side: Side, toLeft: boolean): Direction =>
	(side === 'left') === toLeft ? 'next' : 'back';

/** A page turn, a number of pixels to scroll, or a change of the toolbars' visibility. */
type KeyAction = Direction | number | 'toggle' | 'hide';

const LINE_PX = 100;
/** Share of the screen by which PageDown scrolls, so that some content stays visible. */
const SCREEN_SHARE = 0.85;

export function keyAction(key: string, flow: Flow, screenHeight: number): KeyAction | undefined {
	const screen = screenHeight * SCREEN_SHARE;
	const [left, right] = [toward('left', flow.toLeft), toward('right', flow.toLeft)];
	const actions: Record<string, KeyAction> = {
		Enter: 'toggle',
		Escape: 'hide',
		...(flow.verticalScroll
			? { ArrowUp: -LINE_PX, w: -LINE_PX, ArrowDown: LINE_PX, s: LINE_PX }
			: { ArrowLeft: left, a: left, ArrowRight: right, d: right }),
		...(flow.verticalScroll
			? { PageUp: -screen, PageDown: screen, ' ': screen }
			: { PageUp: 'back', PageDown: 'next', ' ': 'next' })
	};
	return actions[key.length === 1 ? key.toLowerCase() : key];
}

type TapState = Pick<
	Reader,
	'tapNavigation' | 'interfaceHidden' | 'pageZoomed' | 'zoomAtLeftEdge' | 'zoomAtRightEdge'
> & { settings: Flow };

/** Returns what a tap does. `x` is its horizontal position, from 0 (left) to 1 (right). */
export function tapAction(x: number, reader: TapState): Direction | 'toggle' | undefined {
	const { settings, tapNavigation, interfaceHidden, pageZoomed } = reader;
	if (!tapNavigation) return x > 0.2 && x < 0.8 ? 'toggle' : undefined;
	if (settings.verticalScroll || (x > 0.2 && x < 0.8)) return 'toggle';
	const side = x <= 0.2 ? 'left' : 'right';
	const atEdge = side === 'left' ? reader.zoomAtLeftEdge : reader.zoomAtRightEdge;
	const turns = pageZoomed ? atEdge : interfaceHidden;
	return turns ? toward(side, settings.toLeft) : undefined;
}

/** Action of a click while the magnifier follows the pointer. A click in the middle closes it. */
export function lensAction(
	x: number,
	{ settings, interfaceHidden, pageZoomed }: Omit<TapState, 'tapNavigation'>
): Direction | 'toggle' | undefined {
	if (x > 0.3 && x < 0.7) return 'toggle';
	if (settings.verticalScroll || !interfaceHidden || pageZoomed) return undefined;
	return toward(x <= 0.3 ? 'left' : 'right', settings.toLeft);
}

/**
 * Returns the page turn for a swipe over `dx` px that took `ms`, or undefined if it was too short or too
 * slow.
 */
export function swipeAction(dx: number, ms: number, toLeft: boolean): Direction | undefined {
	if (Math.abs(dx) < SWIPE_PX || ms > SWIPE_MS) return undefined;
	return toward(dx < 0 ? 'right' : 'left', toLeft);
}
