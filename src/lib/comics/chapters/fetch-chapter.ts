/**
 * Requests chapters. Only one device of an account can read at a time; the service identifies it by a
 * token that any response may renew. Therefore, requests run one after the other.
 */
import { get } from 'svelte/store';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getChapter, resetReader } from '#lib/core/api/series.ts';
import { getUser } from '#lib/core/api/users.ts';
import { deleteDataFile, READER_SESSION_TOKEN_PATH, readDataJson } from '#lib/core/files.ts';
import type { ReadableChapter } from '#lib/core/records.ts';
import { UserFile } from '#lib/core/saving/user-files.ts';
import { logged } from '#lib/core/stores.ts';
import type { ChapterPlace } from './device-chapters.ts';

/** Token of the reading session, cached because reading its file takes time. */
let token: string | undefined;

/** Stored per user, because each user of the device has a separate reading session. */
const ownToken = () => new UserFile<string>('reader', READER_SESSION_TOKEN_PATH);
const readToken = async () => (await ownToken().read()) ?? (await adoptSharedToken()) ?? '';

/** Older versions of the app stored one token for all users. It belongs to the first one who reads. */
async function adoptSharedToken(): Promise<string | undefined> {
	const shared = await readDataJson<string>(READER_SESSION_TOKEN_PATH, false);
	if (shared && !(await ownToken().write(shared))) await deleteDataFile(READER_SESSION_TOKEN_PATH);
	return shared;
}

function saveToken(renewed: string | undefined): void {
	if (!renewed || renewed === token) return;
	token = renewed;
	void ownToken().write(renewed);
}

const waiting: (() => Promise<void>)[] = [];
let busy = false;

function lineUp<T>(ask: () => Promise<ApiResult<T>>, isUrgent: boolean): Promise<ApiResult<T>> {
	return new Promise((resolve) => {
		const run = () => ask().then(resolve);
		if (isUrgent) waiting.unshift(run);
		else waiting.push(run);
		void work();
	});
}

async function work(): Promise<void> {
	if (busy) return;
	busy = true;
	for (let next = waiting.shift(); next; next = waiting.shift()) await next();
	busy = false;
}

/**
 * Loads a chapter. Requests of the reader run before those of downloads. Status 401 means that another device
 * is reading.
 */
export function fetchChapter(
	pathName: string,
	{ volume, chapter }: ChapterPlace,
	{ download = false } = {}
): Promise<ApiResult<ReadableChapter>> {
	return lineUp(async () => {
		const ask = (sessionToken: string) =>
			getChapter({
				seriePath: pathName,
				volumeId: volume,
				chapNumb: chapter,
				sessionToken,
				download
			});
		const sent = (token ??= await readToken());
		const session = get(logged);
		let answer = await ask(sent);
		if (answer.error && answer.statusCode === 401) {
			// If the session has expired, `getUser` waits until the user has signed in again.
			const isElsewhere = answer.data.startsWith('READER_SESSION_ERROR');
			if (!isElsewhere && (await getUser()).error) return { ...answer, statusCode: 0 };
			// Another browser tab may have renewed the token.
			const stored = (await readToken()) || sent;
			if (stored !== sent || get(logged) !== session) answer = await ask((token = stored));
		}
		saveToken(answer.error ? answer.errorData?.readerToken : answer.data.readerToken);
		return answer;
	}, !download);
}

/** Takes over the reading session from another device. If that fails, the previous session remains. */
export async function takeOverSession(): Promise<'here' | 'too-often' | 'failed'> {
	const { error, data } = await lineUp(async () => {
		const answer = await resetReader();
		if (!answer.error) saveToken(answer.data.newSession);
		return answer;
	}, true);
	// The other device has ended its session, so this one can start a new one.
	if (!error || data === 'SESSION_ERROR.NO_READER_SESSION_ACTIVE') return 'here';
	return data === 'SESSION_ERROR.TOO_MANY_RESET' ? 'too-often' : 'failed';
}
