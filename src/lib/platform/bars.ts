import { SystemBars, SystemBarsStyle } from '@capacitor/core';
import { StatusBar } from '@capacitor/status-bar';
import { isNative } from './device.ts';

/** Gives the phone's status and navigation bars light icons on black. */
export async function darkenBars(): Promise<void> {
	if (!isNative()) return;
	await Promise.allSettled([
		StatusBar.setBackgroundColor({ color: '#000000' }),
		SystemBars.setStyle({ style: SystemBarsStyle.Dark })
	]);
}
