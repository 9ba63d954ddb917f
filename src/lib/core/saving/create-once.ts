import type { ApiResult, Failure } from '../api/request.ts';
import { sleep } from '../helpers.ts';
import { reconnectsWithin } from '../network-return.ts';
import type { Cursor, Page, Sort } from '../records.ts';
import { isPermanentFailure, UserFile } from './user-files.ts';

/** Maximum time in ms to wait for the list of existing entries before sending. */
const PATIENCE_MS = 4000;
/** Time in ms to wait for a lost connection before giving up on the result. */
const AWAY_MS = 120_000;
/** Number of new entries to search, because others may have added some at the same time. */
const NEIGHBOURS = 20;

interface Entry {
	_id: string;
	createdAt?: string;
}

/** Request for the newest entries, sorted by creation time. */
export type EndRequest = Cursor & Pick<Sort, 'direction'>;

interface Creation<Content, T extends Entry> {
	/** Loads existing entries. */
	list: (request: EndRequest) => Promise<ApiResult<Page<T>>>;
	/** Returns the request body after uploading pictures, or undefined if an upload fails. */
	prepare: () => Promise<Content | undefined>;
	save: (content: Content) => Promise<ApiResult<T>>;
	/** Whether an entry is the one that was sent: same author and same content. */
	isIt: (entry: T, content: Content) => boolean;
}

interface Try<Content> {
	words: string;
	content: Content;
	/** Newest entry before the first attempt. Undefined if it couldn't be loaded. */
	end?: Cursor;
}

const FAILURE: Failure = { data: '', error: true, statusCode: 0 };

/**
 * Creates an entry without duplicates. If the response is lost, the service's list is searched for the
 * entry: immediately, and before the same content is sent again, also after a restart. Only entries newer
 * than the first attempt are considered.
 */
export async function createOnce<Content, T extends Entry>(
	kind: string,
	place: string,
	words: string,
	{ list, prepare, save, isIt }: Creation<Content, T>
): Promise<ApiResult<T>> {
	const unanswered = new UserFile<Try<Content>>(kind, place);

	/**
	 * Searches the service's list for the entry of an earlier attempt. Returns undefined if it wasn't
	 * created.
	 */
	async function find({ end, content }: Try<Content>): Promise<ApiResult<T> | undefined> {
		const news = end && (await list({ ...end, limit: NEIGHBOURS, direction: 'asc' }));
		if (!news || news.error) return news;
		const entry = news.data.page.find((entry) => isIt(entry, content));
		if (entry) void unanswered.delete();
		return entry && { ...news, data: entry };
	}

	async function begin(): Promise<Try<Content> | undefined> {
		const asking = list({ limit: 1, direction: 'desc' });
		const content = await prepare();
		const latest = await Promise.race([asking, sleep(PATIENCE_MS)]);
		if (!content) return undefined;
		if (!latest || isPermanentFailure(latest)) return { words, content };
		if (latest.error) return undefined;
		const [last] = latest.data.page;
		return {
			words,
			content,
			end: { lastItemId: last?._id, lastItemSortField: last?.createdAt }
		};
	}

	const earlier = await unanswered.read();
	const isRepeated = earlier?.words === words;
	const arrived = isRepeated && (await find(earlier));
	if (arrived) return arrived;
	const attempt = isRepeated ? earlier : await begin();
	if (!attempt) return FAILURE;

	void unanswered.write(attempt);
	const answer = await save(attempt.content);
	if (!answer.error || isPermanentFailure(answer)) {
		void unanswered.delete();
		return answer;
	}
	const found = await find(attempt);
	const isBack = found?.error && (await reconnectsWithin(AWAY_MS));
	return (isBack ? await find(attempt) : found) ?? answer;
}
