/**
 * Finds out the result of purchases, orders and codes after an error response. The request may have
 * succeeded although its response was lost, or the error may belong to a repetition by the browser.
 * Therefore, the service's records are checked first.
 */
import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { retryLater, retryRepeatedly } from './retry.ts';

/** Searches the service's records for the result. Returns undefined if they can't be loaded. */
export type Look<T> = () => Promise<{ found?: T } | undefined>;

/** Failure of a request without a response. */
export const NO_ANSWER: Failure = { data: '', error: true, statusCode: 0 };

const FIRST_PAUSE_MS = 500;

/** Returns the result, or undefined if a few attempts couldn't determine it. */
export const findOutcome = async <T>(answer: ApiResult<T>, look: Look<T>) =>
	answer.error ? retryRepeatedly(FIRST_PAUSE_MS, () => judge(answer, look)) : answer;

/** Like `findOutcome`, with long intervals, for when the user is no longer waiting. */
export const findOutcomeLater = async <T>(answer: ApiResult<T>, look: Look<T>) =>
	answer.error ? retryLater(() => judge(answer, look)) : answer;

async function judge<T>(failure: Failure, look: Look<T>): Promise<ApiResult<T> | undefined> {
	const shown = await look();
	if (!shown) return undefined;
	if (shown.found !== undefined) return { data: shown.found, error: false, statusCode: 200 };
	return isAnswered(failure) ? failure : undefined;
}

/** Whether the error comes from the service itself, not from a gateway or a lost connection. */
const isAnswered = ({ statusCode, data }: Failure) =>
	statusCode !== 0 && ![408, 502, 504].includes(statusCode) && !data.startsWith('<');
