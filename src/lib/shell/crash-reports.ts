import { PUBLIC_APP_VERSION, PUBLIC_CRASH_REPORT_URL } from '#lib/core/config.ts';

/** Sends an error report without personal data. */
export function reportCrash(error: unknown, context: { errorId: string; route: string }): void {
	console.error(error);
	if (!PUBLIC_CRASH_REPORT_URL) return;
	const { name, message, stack = '' } = error instanceof Error ? error : new Error(String(error));
	const report = { ...context, app_version: PUBLIC_APP_VERSION, name, message, stack };
	const body = JSON.stringify(report, (_, value) =>
		// Removes query strings, because they can contain search texts and verification codes.
		typeof value === 'string' ? value.replace(/\?[^\s:)]*/g, '') : value
	);
	const headers = { 'Content-Type': 'application/json' };
	void fetch(PUBLIC_CRASH_REPORT_URL, { method: 'POST', keepalive: true, headers, body }).catch(
		() => {}
	);
}
