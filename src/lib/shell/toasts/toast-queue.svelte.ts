import type { Toast } from '#lib/core/records.ts';

const SHOWN_MS = { short: 3000, medium: 5000, long: 7000 };

/** Shows one toast after the other. */
export class ToastQueue {
	visible = $state(false);
	current = $state.raw<Toast>({ message: '' });
	/** The first one is on the screen until it has left. */
	#queue: Toast[] = [];

	/** Of challenges many can wait, passed while the user was away: what answers a tap goes first. */
	add(toast: Toast): void {
		if (!toast.message) return;
		const isChallenge = ({ type }: Toast) => type === 'achievement_unlocked';
		const challenge = isChallenge(toast)
			? -1
			: this.#queue.findIndex((other, place) => place > 0 && isChallenge(other));
		this.#queue.splice(challenge < 0 ? this.#queue.length : challenge, 0, toast);
		if (this.#queue.length === 1) this.#show(toast);
	}

	/** To be called when the card has left the screen. */
	next(): void {
		this.#queue.shift();
		if (this.#queue[0]) this.#show(this.#queue[0]);
	}

	#show(toast: Toast) {
		this.current = toast;
		this.visible = true;
		setTimeout(() => (this.visible = false), SHOWN_MS[toast.duration ?? 'short']);
	}
}
