import { createSubscriber } from 'svelte/reactivity';

const changes = createSubscriber((update) => {
	document.addEventListener('fullscreenchange', update);
	return () => document.removeEventListener('fullscreenchange', update);
});

/** The browser's full screen; phones show the app in theirs anyway. */
export const fullscreen = {
	get available(): boolean {
		return document.fullscreenEnabled;
	},
	get on(): boolean {
		changes();
		return document.fullscreenElement !== null;
	},
	toggle(): void {
		const change = document.fullscreenElement
			? document.exitFullscreen()
			: document.documentElement.requestFullscreen();
		// The browser may refuse; then everything stays as it is.
		change.catch(() => {});
	}
};
