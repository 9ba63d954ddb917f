import { registerForPushNotifications } from '#lib/core/session/push-token.ts';
import { openInAppBrowser } from '#lib/platform/browser.ts';
import { onPushTapped } from '#lib/platform/push.ts';
import { openWhenReady } from './links.ts';
import { createStep } from './step.ts';

let listening = false;

export const registerPushNotifications = createStep(5000, async () => {
	if (!listening) {
		listening = true;
		onPushTapped(({ type, url }) => {
			if (!url) return;
			if (type === 'internal') void openWhenReady(url);
			else if (type === 'external') void openInAppBrowser(url);
		});
	}
	return registerForPushNotifications();
});
