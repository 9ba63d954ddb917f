/** Rows whose slides turn away from the reader, the farther they are from the middle. */

const middleOf = (slide: HTMLElement) => slide.offsetLeft + slide.offsetWidth / 2;

/** How far a row is scrolled when the slide stands in its middle. */
export const scrollLeftOf = (flow: HTMLElement, slide: HTMLElement) =>
	middleOf(slide) - flow.clientWidth / 2;

/**
 * Gives each slide its distance from the middle, counted in slides: `--place` with the side that it
 * is on, `--away` without. Tells which one is the nearest.
 */
export function placeSlides(flow: HTMLElement, farthest: number): number {
	const slides = [...flow.children] as HTMLElement[];
	const places = slides.map(
		(slide) => (scrollLeftOf(flow, slide) - flow.scrollLeft) / slide.offsetWidth
	);
	for (const [index, place] of places.entries()) {
		const shown = Math.max(-farthest, Math.min(farthest, place));
		slides[index]!.style.setProperty('--place', shown.toFixed(3));
		slides[index]!.style.setProperty('--away', Math.abs(shown).toFixed(3));
	}
	const distances = places.map(Math.abs);
	return distances.indexOf(Math.min(...distances));
}
