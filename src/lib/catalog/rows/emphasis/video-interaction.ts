import { createContext } from 'svelte';

/** What the user did with a promotional banner, reported to the service when the banner is destroyed. */
export class VideoInteraction {
	played = false;
	seriesButtonClicked = false;
	/** In seconds, like `maxTimeReached`. */
	videoDuration = 0;
	maxTimeReached = 0;

	start({ duration }: Pick<HTMLVideoElement, 'duration'>): void {
		if (this.played) return;
		this.played = true;
		this.videoDuration = duration || 0;
	}

	follow({ currentTime, duration }: Pick<HTMLVideoElement, 'currentTime' | 'duration'>): void {
		// `duration` is NaN if playback starts before the video's metadata is loaded.
		this.videoDuration ||= duration || 0;
		this.maxTimeReached = Math.max(this.maxTimeReached, currentTime);
	}

	/** Text with two decimals, such as "37.50"; 0 if no video was played. */
	get percentageViewed(): string | 0 {
		if (!this.played || !this.videoDuration) return 0;
		return ((this.maxTimeReached / this.videoDuration) * 100).toFixed(2);
	}
}

export const [getVideoInteraction, provideVideoInteraction] = createContext<VideoInteraction>();
