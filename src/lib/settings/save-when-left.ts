import { onMount } from 'svelte';
import { ownProfile } from '#lib/core/saving/own-profile.svelte.ts';

/** For a page without a button to save: its changes go out once it is left, or the app. */
export function saveWhenLeft(): void {
	onMount(() => {
		const save = () => void ownProfile.save();
		const saveHidden = () => document.hidden && save();
		document.addEventListener('visibilitychange', saveHidden);
		return () => {
			document.removeEventListener('visibilitychange', saveHidden);
			save();
		};
	});
}
