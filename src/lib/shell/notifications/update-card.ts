import { PUBLIC_APP_VERSION } from '#lib/core/config.ts';
import { NEW_UPDATE_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { newUpdateSeen } from '#lib/core/stores.ts';

const SHOWN_MS = 7 * 24 * 3600 * 1000;

export interface UpdateSeenRecord {
	/** Time when the card was first displayed; empty after it has expired. */
	seenDate: string;
	lastVersionSeen: string;
	/** True after a tap on the card, or when it has expired. */
	opened: boolean;
}

/**
 * Returns the new record of the card that announces an update. The card is displayed while `seenDate` is
 * set.
 */
export function nextUpdateCard(
	record: UpdateSeenRecord | undefined,
	version: string,
	now: Date
): UpdateSeenRecord {
	const begun = { seenDate: now.toISOString(), lastVersionSeen: version, opened: false };
	// A new device has no record and no update to announce.
	if (!record) return { seenDate: '', lastVersionSeen: version, opened: true };
	if (record.seenDate) {
		const over = now.getTime() > new Date(record.seenDate).getTime() + SHOWN_MS;
		return over ? { seenDate: '', lastVersionSeen: version, opened: true } : record;
	}
	return versionNumber(version) > versionNumber(record.lastVersionSeen) ? begun : record;
}

/** Ignores the patch version, because bug fixes aren't announced. */
const versionNumber = (version = '') => Number(version.split('.').slice(0, 2).join(''));

export async function shouldShowNewUpdateCard(): Promise<boolean> {
	const record = await readDataJson<UpdateSeenRecord>(NEW_UPDATE_DATA_PATH);
	const next = nextUpdateCard(record, PUBLIC_APP_VERSION, new Date());
	if (next !== record) await writeDataFile(NEW_UPDATE_DATA_PATH, next);
	newUpdateSeen.set(next.opened);
	return Boolean(next.seenDate);
}

export async function markNewUpdateSeen(): Promise<void> {
	const record = await readDataJson<UpdateSeenRecord>(NEW_UPDATE_DATA_PATH);
	await writeDataFile(NEW_UPDATE_DATA_PATH, { ...record, opened: true });
	newUpdateSeen.set(true);
}
