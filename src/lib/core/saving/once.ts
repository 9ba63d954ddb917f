import type { ApiResult, Failure } from '../api/request.ts';
import { sleep } from '../helpers.ts';
import { returnsWithin } from '../network-return.ts';
import type { Cursor, Page, Sort } from '../records.ts';
import { isRefusal, Waiting } from './waiting.ts';

/** A service that is slow to tell what it has doesn't hold up what is sent for longer. */
const PATIENCE_MS = 4000;
/** A network that is back by then still tells how it ended. */
const AWAY_MS = 120_000;
/** Others may have added something at the same moment. */
const NEIGHBOURS = 20;

interface Entry {
	_id: string;
	createdAt?: string;
}

/** By the time when entries came there. */
export type EndRequest = Cursor & Pick<Sort, 'direction'>;

interface Creation<Content, T extends Entry> {
	/** What there is at its place. */
	list: (request: EndRequest) => Promise<ApiResult<Page<T>>>;
	/** What is sent, with its pictures stored; nothing when that fails. */
	prepare: () => Promise<Content | undefined>;
	save: (content: Content) => Promise<ApiResult<T>>;
	/** The user's own, and all in it is as it was sent. */
	isIt: (entry: T, content: Content) => boolean;
}

interface Try<Content> {
	words: string;
	content: Content;
	/** Where the place ended before; nothing where the service won't tell, or is slow to. */
	end?: Cursor;
}

const FAILURE: Failure = { data: '', error: true, statusCode: 0 };

/**
 * Creates what the user has written. If the answer never comes, it may have arrived all the same: the
 * service is asked at once, and before the same words are sent to that place again, also after a
 * restart. Only what wasn't there before the first try can be it.
 */
export async function once<Content, T extends Entry>(
	kind: string,
	place: string,
	words: string,
	{ list, prepare, save, isIt }: Creation<Content, T>
): Promise<ApiResult<T>> {
	const unanswered = new Waiting<Try<Content>>(kind, place);

	/** Nothing when it hasn't arrived. */
	async function find({ end, content }: Try<Content>): Promise<ApiResult<T> | undefined> {
		const news = end && (await list({ ...end, limit: NEIGHBOURS, direction: 'asc' }));
		if (!news || news.error) return news;
		const entry = news.data.page.find((entry) => isIt(entry, content));
		if (entry) void unanswered.forget();
		return entry && { ...news, data: entry };
	}

	async function begin(): Promise<Try<Content> | undefined> {
		const asking = list({ limit: 1, direction: 'desc' });
		const content = await prepare();
		const latest = await Promise.race([asking, sleep(PATIENCE_MS)]);
		if (!content) return undefined;
		if (!latest || isRefusal(latest)) return { words, content };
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

	void unanswered.keep(attempt);
	const answer = await save(attempt.content);
	if (!answer.error || isRefusal(answer)) {
		void unanswered.forget();
		return answer;
	}
	const found = await find(attempt);
	const isBack = found?.error && (await returnsWithin(AWAY_MS));
	return (isBack ? await find(attempt) : found) ?? answer;
}
