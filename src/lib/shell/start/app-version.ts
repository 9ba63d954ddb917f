import { getAppVersionStatus } from '#lib/core/api/app.ts';
import { PUBLIC_APP_VERSION } from '#lib/core/config.ts';
import { newVersionAlert } from '#lib/core/stores.ts';
import { getPlatform } from '#lib/platform/device.ts';
import { createStep } from './step.ts';

const ALERTS = {
	CURRENT_VERSION: { alertNewVersionPopupOpen: false, alertType: 'optional' },
	OLD_VERSION: { alertNewVersionPopupOpen: true, alertType: 'optional' },
	DEPRECATED_VERSION: { alertNewVersionPopupOpen: true, alertType: 'obligatory' }
} as const;

export const checkAppVersion = createStep(4000, async () => {
	const { data, error, statusCode } = await getAppVersionStatus({
		version: PUBLIC_APP_VERSION,
		platform: getPlatform()
	});
	const alert = error ? undefined : ALERTS[data.status];
	if (alert) newVersionAlert.set(alert);
	return statusCode !== 0;
});
