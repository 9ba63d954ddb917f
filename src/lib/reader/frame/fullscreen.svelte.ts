import { createSubscriber } from 'svelte/reactivity';
import { isNative } from '#lib/platform/device.ts';

const changes = createSubscriber((update) => {
	document.addEventListener('fullscreenchange', update);
	return () => document.removeEventListener('fullscreenchange', update);
});

/** The browser's full screen; as an app it fills the phone's anyway, whose web view has no other. */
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
		// The browser may refuse; then everything stays as it is.
		change.catch(() => {});
	}
};
