import { SystemBars, SystemBarsStyle } from '@capacitor/core';
import { StatusBar } from '@capacitor/status-bar';
import { isNative } from './device.ts';

/** Light signs on black, in the phone's bars above and below the app. */
export async function darkenBars(): Promise<void> {
	if (!isNative()) return;
	await Promise.allSettled([
		StatusBar.setBackgroundColor({ color: '#000000' }),
		SystemBars.setStyle({ style: SystemBarsStyle.Dark })
	]);
}
