/** Haptic feedback, if the user has enabled it. */
import { get } from 'svelte/store';
import * as phone from '../platform/haptics.ts';
import { profileSettings } from './stores.ts';

export function lightImpact(): void {
	if (get(profileSettings).vibration) phone.lightImpact();
}

export function mediumImpact(): void {
	if (get(profileSettings).vibration) phone.mediumImpact();
}
