import type { ApiResult } from '../api/request.ts';
import type { Page } from '../records.ts';
import { isRefusal, Waiting } from './waiting.ts';

interface Creation<T> {
	save: () => Promise<ApiResult<T>>;
	/** What there is at its place, the newest first. */
	latest: () => Promise<ApiResult<Page<T>>>;
	isIt: (entry: T) => boolean;
}

/**
 * Creates what the user has written. If the answer never comes, it may have arrived all the same:
 * before the same words are sent to that place again, also after a restart, the service is asked
 * whether it has them.
 */
export async function once<T>(
	kind: string,
	place: string,
	words: string,
	{ save, latest, isIt }: Creation<T>
): Promise<ApiResult<T>> {
	const unanswered = new Waiting<string>(kind, place);
	if ((await unanswered.read()) === words) {
		const answer = await latest();
		if (answer.error) return answer;
		const arrived = answer.data.page.find(isIt);
		if (arrived) {
			void unanswered.forget();
			return { ...answer, data: arrived };
		}
	}
	void unanswered.keep(words);
	const answer = await save();
	if (!answer.error || isRefusal(answer)) void unanswered.forget();
	return answer;
}
