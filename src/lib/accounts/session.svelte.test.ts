import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import * as files from '#lib/core/files.ts';
import { savePreference, SEARCH_CHRONOLOGY_KEY } from '#lib/core/preferences.ts';
import { endSignedOutSessions } from '#lib/core/session/signed-out-sessions.ts';
import type { User } from '#lib/core/records.ts';
import { deleteUserData, saveSession } from './session.ts';

const person = (username: string) => ({ user: { _id: username, username } as User, jwt: '1234' });

beforeEach(() => void vi.stubGlobal('fetch', vi.fn().mockReturnValue(new Promise(() => {}))));
afterEach(() => void vi.unstubAllGlobals());

test.each([
	['keeps the chapters that the same user downloaded', { lastUserDownload: 'ada' }, 'ada', true],
	['keeps downloaded chapters whose owner is not recorded', {}, 'ada', true],
	[
		'deletes the chapters that another user downloaded',
		{ lastUserDownload: 'bruno' },
		'ada',
		false
	],
	[
		'keeps the chapters that the same user downloaded with an older version',
		{ lastDownloadUser: 'ada' },
		'ada',
		true
	],
	[
		'deletes the chapters that another user downloaded with an older version',
		{ lastDownloadUser: 'bruno' },
		'ada',
		false
	],
	[
		'keeps the chapters if only the field of an older version names another user',
		{ lastUserDownload: 'ada', lastDownloadUser: 'bruno' },
		'ada',
		true
	],
	[
		'deletes the chapters if only the field of an older version names the same user',
		{ lastUserDownload: 'bruno', lastDownloadUser: 'ada' },
		'ada',
		false
	],
	[
		'keeps the chapters of another user if the new session has no username',
		{ lastUserDownload: 'bruno' },
		'',
		true
	]
])('a sign-in %s', async (_, owner, username, stay) => {
	const chapter = `${files.DOWNLOADED_SERIES_PATH}/serie.bin`;
	await files.makeDataDir(files.USER_PATH);
	await files.writeDataFile(files.LAST_USER_DOWNLOAD_PATH, owner);
	await files.writeLibraryBlob(chapter, new Blob(['pages']));
	await saveSession(person(username));
	expect(Boolean(await files.readLibraryFile(chapter))).toBe(stay);
	expect(Boolean(await files.readDataJson(files.LAST_USER_DOWNLOAD_PATH))).toBe(stay);
});

test('deletes all data after a sign-out, except the token until its session has ended', async () => {
	await saveSession(person('ada'));
	await savePreference(SEARCH_CHRONOLOGY_KEY, ['searched by ada']);
	await files.makeDataDir(files.SEASON_PASS_PATH);
	await files.writeDataFile(files.SEASON_PASS_USER_PROGRESS_PATH, { of: 'ada' });
	expect(JSON.stringify(localStorage)).toContain('ada');
	await files.writeCacheJson(files.WISHLIST_DATA_PATH, ['wished by ada']);

	await deleteUserData({ isOver: false });
	expect(JSON.stringify(localStorage)).not.toContain('ada');
	expect(await files.readCacheJson(files.WISHLIST_DATA_PATH)).toBeUndefined();
	expect(await files.readDataJson(files.SEASON_PASS_USER_PROGRESS_PATH)).toBeUndefined();

	vi.mocked(fetch).mockRejectedValueOnce(new Error('No network'));
	expect(await endSignedOutSessions()).toBe(false);
	vi.mocked(fetch).mockResolvedValueOnce(new Response());
	expect(await endSignedOutSessions()).toBe(true);
	expect(fetch).toHaveBeenLastCalledWith(
		expect.stringContaining('logout'),
		expect.objectContaining({ headers: { Authorization: 'Bearer 1234' } })
	);
	expect(JSON.stringify(localStorage)).not.toContain('1234');
});

test('deletes pending changes of a deleted account', async () => {
	await saveSession(person('ada'));
	const ownFiles = [`${files.USER_FILES_PATH}/ada draft post.json`, files.LAST_USER_DOWNLOAD_PATH];
	const anothers = `${files.USER_FILES_PATH}/adalina draft post.json`;
	await Promise.all([files.USER_FILES_PATH, files.USER_PATH].map(files.makeDataDir));
	for (const path of [...ownFiles, anothers]) await files.writeDataFile(path, {});
	const chapter = `${files.DOWNLOADED_SERIES_PATH}/serie.bin`;
	await files.writeLibraryBlob(chapter, new Blob(['pages']));

	await deleteUserData({ isOver: true, deleted: 'ada' });
	for (const path of ownFiles) expect(await files.readDataJson(path)).toBeUndefined();
	expect(await files.readLibraryFile(chapter)).toBeUndefined();
	expect(await files.readDataJson(anothers)).toEqual({});
	expect(fetch).not.toHaveBeenCalled();
});
