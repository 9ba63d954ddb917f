/**
 * One rule for all that is bought, ordered or redeemed: an error says nothing yet. The answer may have got
 * lost, and a refusal be that of a second call, since browsers repeat one whose connection breaks. What the
 * service shows by then tells.
 */
import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { tryLater, tryRepeatedly } from './tries.ts';

/** Looks for what the call was to bring about; answers nothing where the service doesn't say. */
export type Look<T> = () => Promise<{ found?: T } | undefined>;

/** What is known of a call that has no answer. */
export const NO_ANSWER: Failure = { data: '', error: true, statusCode: 0 };

const FIRST_PAUSE_MS = 500;

/** How it has ended, for whoever waits for it; nothing when a few looks don't tell. */
export const settle = async <T>(answer: ApiResult<T>, look: Look<T>) =>
	answer.error ? tryRepeatedly(FIRST_PAUSE_MS, () => judge(answer, look)) : answer;

/** The same once nobody waits any more. */
export const settleLater = async <T>(answer: ApiResult<T>, look: Look<T>) =>
	answer.error ? tryLater(() => judge(answer, look)) : answer;

async function judge<T>(failure: Failure, look: Look<T>): Promise<ApiResult<T> | undefined> {
	const shown = await look();
	if (!shown) return undefined;
	if (shown.found !== undefined) return { data: shown.found, error: false, statusCode: 200 };
	return isAnswered(failure) ? failure : undefined;
}

/** The service itself has said no, and not a gateway before it, or nobody at all. */
const isAnswered = ({ statusCode, data }: Failure) =>
	statusCode !== 0 && ![408, 502, 504].includes(statusCode) && !data.startsWith('<');
