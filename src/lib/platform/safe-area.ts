import { StatusBar } from '@capacitor/status-bar';
import { isNative } from './device.ts';

/** How much of the screen's top the phone's own bar covers, in px. */
export async function getStatusBarHeight(): Promise<number> {
	if (!isNative()) return 0;
	const { visible, height } = await StatusBar.getInfo();
	return visible ? height : 0;
}

export const safeAreaCssVariables = {
	/**
	 * Keeps the room for that bar in step with the phone. The insets of notches and other bars stand
	 * in the style sheet; where a web view tells them wrong, the phone sets them itself.
	 */
	injectCSSVariables(): void {
		getStatusBarHeight().then(
			(height) => document.documentElement.style.setProperty('--status-bar-height', `${height}px`),
			() => {}
		);
	}
};
