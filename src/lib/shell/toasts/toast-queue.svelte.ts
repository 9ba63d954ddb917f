import type { Toast } from '#lib/core/records.ts';

const SHOWN_MS = { short: 3000, medium: 5000, long: 7000 };
/** So long takes a look at a card. */
const SEEN_MS = 1500;

export const isChallenge = ({ type }: Toast) => type === 'achievement_unlocked';

/** Shows one toast after the other. */
export class ToastQueue {
	visible = $state(false);
	current = $state.raw<Toast>({ message: '' });
	/** Those that answer a tap go first: of challenges many can wait, passed while the user was away. */
	#answers: Toast[] = [];
	#challenges: Toast[] = [];
	/** No other card comes until the last one has left the screen. */
	#occupied = false;
	#covered = false;
	#shownAt = 0;
	#timer: ReturnType<typeof setTimeout> | undefined;

	add(toast: Toast): void {
		if (!toast.message) return;
		(isChallenge(toast) ? this.#challenges : this.#answers).push(toast);
		this.#showNext();
	}

	/** Challenges wait while a popup is open: who taps its buttons must not come to the pass. */
	cover(covered: boolean): void {
		this.#covered = covered;
		if (covered && this.visible && isChallenge(this.current)) {
			if (performance.now() - this.#shownAt < SEEN_MS) this.#challenges.unshift(this.current);
			this.#hide();
		}
		this.#showNext();
	}

	/** To be called when the card has left the screen. */
	next(): void {
		this.#occupied = false;
		this.#showNext();
	}

	#showNext() {
		if (this.#occupied) return;
		const toast = this.#answers.shift() ?? (this.#covered ? undefined : this.#challenges.shift());
		if (!toast) return;
		this.current = toast;
		this.visible = this.#occupied = true;
		this.#shownAt = performance.now();
		this.#timer = setTimeout(this.#hide, SHOWN_MS[toast.duration ?? 'short']);
	}

	#hide = () => {
		clearTimeout(this.#timer);
		this.visible = false;
	};
}
