import { StatusBar } from '@capacitor/status-bar';
import { isNative } from './device.ts';

/** Height of the phone's status bar in px; 0 if it doesn't cover the app. */
async function getStatusBarHeight(): Promise<number> {
	if (!isNative()) return 0;
	const { visible, height } = await StatusBar.getInfo();
	return visible ? height : 0;
}

export const safeAreaCssVariables = {
	/**
	 * Updates the status bar's height in the styles. The insets of notches and other bars come from `env()`
	 * in the style sheet.
	 */
	injectCSSVariables(): void {
		getStatusBarHeight().then(
			(height) => document.documentElement.style.setProperty('--status-bar-height', `${height}px`),
			() => {}
		);
	}
};
