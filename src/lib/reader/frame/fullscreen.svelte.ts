import { createSubscriber } from 'svelte/reactivity';
import { isNative } from '#lib/platform/device.ts';

const changes = createSubscriber((update) => {
	document.addEventListener('fullscreenchange', update);
	return () => document.removeEventListener('fullscreenchange', update);
});

/** Full-screen mode of the browser. The phone app is always full-screen. */
export const fullscreen = {
	get available(): boolean {
		return !isNative() && document.fullscreenEnabled;
	},
	get on(): boolean {
		changes();
		return document.fullscreenElement !== null;
	},
	toggle(): void {
		const change = document.fullscreenElement
			? document.exitFullscreen()
			: document.documentElement.requestFullscreen();
		// The browser may reject the request, for example without a user gesture.
		change.catch(() => {});
	}
};
