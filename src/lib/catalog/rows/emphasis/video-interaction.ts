import { createContext } from 'svelte';

/** How the user dealt with a promoted series; it only grows. */
export class VideoInteraction {
	played = false;
	seriesButtonClicked = false;
	/** Both in seconds. */
	videoDuration = 0;
	maxTimeReached = 0;

	start({ duration }: Pick<HTMLVideoElement, 'duration'>): void {
		if (this.played) return;
		this.played = true;
		this.videoDuration = duration || 0;
	}

	follow({ currentTime, duration }: Pick<HTMLVideoElement, 'currentTime' | 'duration'>): void {
		// A video that was started before its length was known.
		this.videoDuration ||= duration || 0;
		this.maxTimeReached = Math.max(this.maxTimeReached, currentTime);
	}

	/** A text with two decimals, or 0 without a video. */
	get percentageViewed(): string | 0 {
		if (!this.played || !this.videoDuration) return 0;
		return ((this.maxTimeReached / this.videoDuration) * 100).toFixed(2);
	}
}

export const [getVideoInteraction, provideVideoInteraction] = createContext<VideoInteraction>();
