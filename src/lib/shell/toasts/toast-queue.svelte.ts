import type { Toast } from '#lib/core/records.ts';

const SHOWN_MS = { short: 3000, medium: 5000, long: 7000 };
/** A toast counts as seen after this time in ms. */
const SEEN_MS = 1500;

export const isChallenge = ({ type }: Toast) => type === 'achievement_unlocked';

/** Queue that displays one toast at a time. */
export class ToastQueue {
	visible = $state(false);
	current = $state.raw<Toast>({ message: '' });
	/**
	 * Toasts that respond to a user action. They are displayed before those for challenges, of which many
	 * can accumulate.
	 */
	#answers: Toast[] = [];
	#challenges: Toast[] = [];
	/** True until the current toast has left the screen. */
	#occupied = false;
	#covered = false;
	#shownAt = 0;
	#timer: ReturnType<typeof setTimeout> | undefined;

	add(toast: Toast): void {
		if (!toast.message) return;
		(isChallenge(toast) ? this.#challenges : this.#answers).push(toast);
		this.#showNext();
	}

	/**
	 * Toasts for challenges are postponed while a popup is open, because they could appear under the user's
	 * finger and open the seasonal pass.
	 */
	cover(covered: boolean): void {
		this.#covered = covered;
		if (covered && this.visible && isChallenge(this.current)) {
			if (performance.now() - this.#shownAt < SEEN_MS) this.#challenges.unshift(this.current);
			this.hide();
		}
		this.#showNext();
	}

	/** Must be called when the toast's closing animation has ended. */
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
		this.#timer = setTimeout(this.hide, SHOWN_MS[toast.duration ?? 'short']);
	}

	hide = () => {
		clearTimeout(this.#timer);
		this.visible = false;
	};
}
