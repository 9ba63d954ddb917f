/** Runs slightly past its goal before it settles. */
export const GLIDE =
	'transition-[width,translate] duration-300 ease-[cubic-bezier(.04,.02,.25,1.29)]';

/** The mark that glides to the active tab of a bar. */
export class TabMark {
	/** The bar's buttons by position. */
	buttons = $state<(HTMLButtonElement | null)[]>([]);
	#left = $state(0);
	#width = $state(0);
	#placed = false;

	get style(): string {
		return `width: ${this.#width}px; translate: ${this.#left}px`;
	}

	/**
	 * Goes to the active tab and stays with it while the bar changes in size. With no tab active it
	 * keeps its place; a new mark then goes to the first tab, unless it is to wait.
	 */
	follow(activeIndex: number, wait = false): (() => void) | undefined {
		const first = this.#placed || wait ? -1 : 0;
		const button = this.buttons[activeIndex >= 0 ? activeIndex : first];
		if (!button) return;
		const bar = button.offsetParent;
		const observer = new ResizeObserver(() => {
			// A tab that nobody tapped, such as the one that a link leads to, may lie beyond the bar's end.
			bar?.scrollTo({
				left: button.offsetLeft - (bar.clientWidth - button.offsetWidth) / 2,
				behavior: this.#placed ? 'smooth' : 'instant'
			});
			this.#placed = true;
			this.#left = button.offsetLeft;
			this.#width = button.offsetWidth;
		});
		for (const tab of this.buttons) if (tab) observer.observe(tab);
		// Its padding may change alone, as where a tablet is turned.
		if (bar) observer.observe(bar, { box: 'border-box' });
		return () => observer.disconnect();
	}
}
