export type Side = 'top' | 'right' | 'bottom' | 'left';

interface Size {
	width: number;
	height: number;
}
interface Point {
	left: number;
	top: number;
}
type Rect = Point & Size;

/** Distance between anchor and tooltip in px. */
const GAP = 12;
/** Minimum distance from the screen's edges in px. */
const MARGIN = 16;

const OPPOSITE: Record<Side, Side> = { top: 'bottom', bottom: 'top', left: 'right', right: 'left' };

/**
 * Returns the position of a tooltip beside its anchor, always inside the screen. If `side` lacks space,
 * the opposite side is used, or else above or below. `raise` moves a tooltip on the left or right up, in
 * px.
 */
export function placeBeside(
	anchor: Rect,
	box: Size,
	screen: Size,
	side: Side,
	raise = 0
): Point & { side: Side } {
	const centred = anchor.left + (anchor.width - box.width) / 2;
	const spots: Record<Side, Point> = {
		top: { left: centred, top: anchor.top - GAP - box.height },
		bottom: { left: centred, top: anchor.top + anchor.height + GAP },
		left: { left: anchor.left - GAP - box.width, top: anchor.top - raise },
		right: { left: anchor.left + anchor.width + GAP, top: anchor.top - raise }
	};
	const fits: Record<Side, boolean> = {
		top: spots.top.top >= MARGIN,
		bottom: spots.bottom.top + box.height <= screen.height - MARGIN,
		left: spots.left.left >= MARGIN,
		right: spots.right.left + box.width <= screen.width - MARGIN
	};
	const free = [side, OPPOSITE[side], 'top' as const, 'bottom' as const].find((it) => fits[it]);
	return { side: free ?? side, ...clampToScreen(spots[free ?? side], box, screen) };
}

export function clampToScreen(spot: Point, box: Size, screen: Size): Point {
	const clamp = (start: number, length: number, room: number) =>
		Math.max(MARGIN, Math.min(start, room - MARGIN - length));
	return {
		left: clamp(spot.left, box.width, screen.width),
		top: clamp(spot.top, box.height, screen.height)
	};
}
