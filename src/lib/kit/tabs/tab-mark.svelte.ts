/** CSS classes that animate the indicator of the active tab. The easing overshoots slightly. */
export const GLIDE =
	'transition-[width,translate] duration-300 ease-[cubic-bezier(.04,.02,.25,1.29)]';

/** Position of the indicator that slides to the active tab. */
export class TabMark {
	buttons = $state<(HTMLButtonElement | null)[]>([]);
	#left = $state(0);
	#width = $state(0);
	#placed = false;

	get style(): string {
		return `width: ${this.#width}px; translate: ${this.#left}px`;
	}

	/**
	 * Moves the indicator to the active tab, and again whenever the bar changes its size. If no tab is
	 * active, the indicator remains where it is; a new one moves to the first tab, unless `wait` is set.
	 */
	follow(activeIndex: number, wait = false): (() => void) | undefined {
		const first = this.#placed || wait ? -1 : 0;
		const button = this.buttons[activeIndex >= 0 ? activeIndex : first];
		if (!button) return;
		const bar = button.offsetParent;
		const observer = new ResizeObserver(() => {
			// A tab that is activated without a tap, e.g. by a deep link, may be outside the visible part of
			// the bar.
			bar?.scrollTo({
				left: button.offsetLeft - (bar.clientWidth - button.offsetWidth) / 2,
				behavior: this.#placed ? 'smooth' : 'instant'
			});
			this.#placed = true;
			this.#left = button.offsetLeft;
			this.#width = button.offsetWidth;
		});
		for (const tab of this.buttons) if (tab) observer.observe(tab);
		// `border-box` also reports a change of the padding alone, e.g. when a tablet is rotated.
		if (bar) observer.observe(bar, { box: 'border-box' });
		return () => observer.disconnect();
	}
}
