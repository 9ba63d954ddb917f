import type { ClientInit, HandleClientError } from '@sveltejs/kit/hooks';
import { leaveClosedPopups } from '#lib/core/history/history.ts';
import { reportCrash } from '#lib/shell/crash-reports.ts';
import { isConnected } from '#lib/platform/network.ts';

export const init: ClientInit = leaveClosedPopups;

export const handleError: HandleClientError = async ({ error, event }) => {
	const route = event.route.id ?? '';
	const connected = await isConnected().catch(() => true);
	// Without a connection, errors are expected, except on download pages, which work offline.
	if (!connected && !route.includes('download')) {
		return { message: 'You are offline', code: 'OFFLINE' };
	}
	// Browsers lack `randomUUID` on pages without https, for example in the local network.
	const errorId = crypto.randomUUID?.() ?? String(Date.now());
	reportCrash(error, { errorId, route });
	return { message: (error as Error | undefined)?.message ?? '', errorId };
};
