import { StatusBar } from '@capacitor/status-bar';
import { isNative } from './device.ts';

const EDGES = ['top', 'right', 'bottom', 'left'] as const;

/** How much of the screen's top the phone's own bar covers, in px. */
export async function getStatusBarHeight(): Promise<number> {
	if (!isNative()) return 0;
	const { visible, height } = await StatusBar.getInfo();
	return visible ? height : 0;
}

/** Keeps the style values that leave room for notches and bars in step with the phone. */
export const safeAreaCssVariables = {
	injectCSSVariables(): void {
		const root = document.documentElement.style;
		getStatusBarHeight().then(
			(height) => root.setProperty('--status-bar-height', `${height}px`),
			() => {}
		);
		for (const edge of EDGES) {
			const inset = isNative() ? `env(safe-area-inset-${edge}, 0px)` : '0px';
			root.setProperty(`--safe-area-inset-${edge}`, inset);
		}
	}
};
