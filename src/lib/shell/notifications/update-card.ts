import { PUBLIC_APP_VERSION } from '#lib/core/config.ts';
import { NEW_UPDATE_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { newUpdateSeen } from '#lib/core/stores.ts';

const SHOWN_MS = 7 * 24 * 3600 * 1000;

export interface UpdateSeenRecord {
	/** When the card was first shown; empty once its time is over. */
	seenDate: string;
	lastVersionSeen: string;
	/** The card was tapped, or its time is over. */
	opened: boolean;
}

/** What is to be remembered of the card that announces a version. It shows while it has a date. */
export function judgeUpdateCard(
	record: UpdateSeenRecord | undefined,
	version: string,
	now: Date
): UpdateSeenRecord {
	const begun = { seenDate: now.toISOString(), lastVersionSeen: version, opened: false };
	// On a new device nothing has been updated.
	if (!record) return { seenDate: '', lastVersionSeen: version, opened: true };
	if (record.seenDate) {
		const over = now.getTime() > new Date(record.seenDate).getTime() + SHOWN_MS;
		return over ? { seenDate: '', lastVersionSeen: version, opened: true } : record;
	}
	return versionNumber(version) > versionNumber(record.lastVersionSeen) ? begun : record;
}

/** Corrections, which only change the last part, are no news. */
const versionNumber = (version = '') => Number(version.split('.').slice(0, 2).join(''));

export async function shouldShowNewUpdateCard(): Promise<boolean> {
	const record = await readDataJson<UpdateSeenRecord>(NEW_UPDATE_DATA_PATH);
	const next = judgeUpdateCard(record, PUBLIC_APP_VERSION, new Date());
	if (next !== record) await writeDataFile(NEW_UPDATE_DATA_PATH, next);
	newUpdateSeen.set(next.opened);
	return Boolean(next.seenDate);
}

export async function markNewUpdateSeen(): Promise<void> {
	const record = await readDataJson<UpdateSeenRecord>(NEW_UPDATE_DATA_PATH);
	await writeDataFile(NEW_UPDATE_DATA_PATH, { ...record, opened: true });
	newUpdateSeen.set(true);
}
