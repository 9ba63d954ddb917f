import { onMount } from 'svelte';
import { ownProfile } from '#lib/core/saving/own-profile.svelte.ts';

/** Saves changed settings when the user leaves the page or the app. For pages without a save button. */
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
