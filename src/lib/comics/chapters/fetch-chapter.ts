/**
 * The service lets one device of an account read at a time. It knows that device by a token, which any
 * answer may renew: so whoever wants a chapter asks here, and one request follows the other.
 */
import type { ApiResult } from '#lib/core/api/request.ts';
import { getChapter, resetReader } from '#lib/core/api/series.ts';
import { READER_SESSION_TOKEN_PATH } from '#lib/core/files.ts';
import type { ReadableChapter } from '#lib/core/records.ts';
import { UserFile } from '#lib/core/saving/user-files.ts';
import type { ChapterPlace } from './device-chapters.ts';

/** As it stands on the device, which would take its time to tell. */
let token: string | undefined;

/** It waits for its owner's return: others who read here meanwhile have sessions of their own. */
const ownToken = () => new UserFile<string>('reader', READER_SESSION_TOKEN_PATH);
const readToken = async () => (await ownToken().read()) ?? '';

function keepToken(renewed: string | undefined): void {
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

/** Asks for a chapter; whoever wants to read goes before those that want to `download`. */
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
		let answer = await ask(sent);
		if (answer.error && answer.data.startsWith('READER_SESSION_ERROR')) {
			// Another window of the browser may have renewed it.
			const stored = await readToken();
			if (stored && stored !== sent) answer = await ask((token = stored));
		}
		keepToken(answer.error ? answer.errorData?.readerToken : answer.data.readerToken);
		return answer;
	}, !download);
}

/** Makes this device the one that reads. When it is refused, the session stays as it was. */
export async function takeOverReading(): Promise<'here' | 'too-often' | 'failed'> {
	const { error, data } = await lineUp(async () => {
		const answer = await resetReader();
		if (!answer.error) keepToken(answer.data.newSession);
		return answer;
	}, true);
	// The other device may have stopped reading by now.
	if (!error || data === 'SESSION_ERROR.NO_READER_SESSION_ACTIVE') return 'here';
	return data === 'SESSION_ERROR.TOO_MANY_RESET' ? 'too-often' : 'failed';
}
