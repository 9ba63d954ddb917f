import { ScreenOrientation } from '@capacitor/screen-orientation';
import { SplashScreen } from '@capacitor/splash-screen';
import { isNative } from './device.ts';

export async function lockPortrait(): Promise<void> {
	if (isNative()) await ScreenOrientation.lock({ orientation: 'portrait' });
}

export async function unlockOrientation(): Promise<void> {
	if (isNative()) await ScreenOrientation.unlock();
}

export async function hideSplash(): Promise<void> {
	if (isNative()) await SplashScreen.hide();
}
