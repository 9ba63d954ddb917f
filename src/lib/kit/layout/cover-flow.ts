const middleOf = (slide: HTMLElement) => slide.offsetLeft + slide.offsetWidth / 2;

/** Scroll position at which the slide is centred. */
export const scrollLeftOf = (flow: HTMLElement, slide: HTMLElement) =>
	middleOf(slide) - flow.clientWidth / 2;

/**
 * Sets each slide's distance from the centre, in slides, as CSS variables: `--place` is negative on the
 * left, `--away` always positive. Returns the index of the nearest slide.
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
