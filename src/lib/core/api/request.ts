import { get } from 'svelte/store';
import { PUBLIC_API_URL, PUBLIC_SOCIAL_URL } from '../config.ts';
import { sleep } from '../helpers.ts';
import { returnsWithin } from '../network-return.ts';
import { logged, pendingRequests } from '../stores.ts';
import { decode } from './decode.ts';
import { renewSession } from './session-end.ts';

/** What every call to the service resolves to; it never rejects. */
export type ApiResult<T = unknown> = Success<T> | Failure;

export interface Success<T> {
	/** The decoded answer; nothing after a 204. */
	data: T;
	error: false;
	statusCode: number;
}

export interface Failure {
	/** The service's error code; empty when it did not answer. */
	data: string;
	error: true;
	/** 0 when the service did not answer. */
	statusCode: number;
	errorData?: ErrorData;
}

/** The whole body of a refusal. */
export interface ErrorData {
	message?: string;
	/** A refused chapter can still renew the reading session. */
	readerToken?: string;
	volumeIdsAlreadyBought?: string[];
	volumeIdsNotPurchasable?: string[];
}

export interface RequestOptions {
	/** Query values, and the flags below. Unset values are not sent; lists repeat their key. */
	params?: {
		/** Served without a session; the session is sent all the same when there is one. */
		isPublic?: boolean;
		/** To the social base instead of the main one. */
		isSocial?: boolean;
		hideLoading?: boolean;
		/** The path is a whole address outside the service, which never sees the session. */
		isUpload?: boolean;
		/** A session to use instead of the stored one, when not empty. */
		jwt?: string;
		[name: string]: unknown;
	};
	body?: unknown;
	headers?: Record<string, string>;
	/** How long to wait for the answer, in ms; by default what fits the kind of call. */
	limit?: number;
}

/** Nobody waits longer for what a screen shows. */
export const READ_LIMIT_MS = 15_000;
const WRITE_LIMIT_MS = 30_000;
/** The bank is asked too, and whoever pays should learn how it ended. */
export const PAYMENT_LIMIT_MS = 60_000;
const UPLOAD_LIMIT_MS = 180_000;

/** How long a page may take to make way for the next one. */
const LEAVING_MS = 5000;

/**
 * A browser breaks off the calls of a page that it leaves. That is no failure: only a page that stays
 * hears of it.
 */
let leaving = Promise.resolve();
for (const event of ['beforeunload', 'pagehide']) {
	globalThis.addEventListener?.(event, () => (leaving = sleep(LEAVING_MS)));
}

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** A path whose inserted values cannot leave their place: path`/users/${name}`. */
export function path(parts: TemplateStringsArray, ...values: (string | number)[]): string {
	return String.raw({ raw: parts }, ...values.map(encodeSegment));
}

/** A browser takes "." and ".." for steps in the path, encoded once as well. */
const encodeSegment = (value: string | number) =>
	encodeURIComponent(value).replace(/^\.{1,2}$/, (dots) => dots.replaceAll('.', '%252E'));

export const apiGet = <T>(path: string, options?: RequestOptions) =>
	request<T>('GET', path, options);
export const apiPost = <T>(path: string, options?: RequestOptions) =>
	request<T>('POST', path, options);
export const apiUpdate = <T>(path: string, options?: RequestOptions) =>
	request<T>('PUT', path, options);
export const apiUpdateAlt = <T>(path: string, options?: RequestOptions) =>
	request<T>('PATCH', path, options);
export const apiDelete = <T>(path: string, options?: RequestOptions) =>
	request<T>('DELETE', path, options);

async function request<T>(
	method: Method,
	path: string,
	{ params = {}, body, headers: extraHeaders, limit }: RequestOptions = {}
): Promise<ApiResult<T>> {
	const { isPublic: _, isSocial, hideLoading, isUpload, jwt, ...query } = params;
	const base = isSocial ? PUBLIC_SOCIAL_URL : PUBLIC_API_URL;
	const address = withQuery(isUpload ? path : join(base, path), query);
	const isForm = body instanceof FormData;
	const usual = method === 'GET' ? READ_LIMIT_MS : isUpload ? UPLOAD_LIMIT_MS : WRITE_LIMIT_MS;

	async function send(isRepeated = false): Promise<ApiResult<T>> {
		const token = isUpload ? '' : jwt || get(logged);
		const headers: Record<string, string> = { ...extraHeaders };
		if (token) headers.Authorization = `Bearer ${token}`;
		if (body !== undefined && !isForm) headers['Content-Type'] = 'application/json';
		const content = isForm ? body : JSON.stringify(body);
		// What the service tells of a user stays out of the browser's cache.
		const cache: RequestCache = token ? 'no-store' : 'default';
		const call = { method, headers, body: content, cache };
		const { ok, statusCode, text } = await fetchText(address, call, limit ?? usual);
		// What comes as a page instead of JSON is from somebody else: a Wi-Fi that wants a password.
		const data = ok && !isUpload ? decode(text) : text;
		if (ok && !isRefusal(data)) return { data: data as T, error: false, statusCode };

		const failure = describeFailure(text);
		// A 401 can also mean that another device is reading, or that a typed password is wrong.
		const isOther = /^READER_SESSION_ERROR\.|PASSWORD_INCORRECT$/.test(failure.data);
		const isOver = statusCode === 401 && token && token === get(logged) && !isOther;
		if (isOver && !isRepeated && (await renewSession())) return send(true);
		return { ...failure, error: true, statusCode };
	}

	const attempt = () => send().catch(() => leaving);
	const resends = method === 'GET' && navigator.onLine;

	if (!hideLoading) pendingRequests.update((count) => count + 1);
	try {
		const answer = await attempt();
		if (answer) return answer;
		// It broke off with the network, which mostly is back soon: the screen gets what it asked for.
		const isBack = resends && (await returnsWithin(READ_LIMIT_MS));
		return (isBack && (await attempt())) || { data: '', error: true, statusCode: 0 };
	} finally {
		if (!hideLoading) pendingRequests.update((count) => count - 1);
	}
}

/** Ends a call that takes longer than `limit` ms, or it would keep others from being sent. */
async function fetchText(address: string, call: RequestInit, limit: number) {
	const ending = new AbortController();
	const timer = setTimeout(() => ending.abort(), limit);
	try {
		const response = await fetch(address, { ...call, signal: ending.signal });
		return { ok: response.ok, statusCode: response.status, text: await response.text() };
	} finally {
		clearTimeout(timer);
	}
}

function join(base: string, path: string): string {
	return `${base}/${path.replace(/^\/+/, '')}`;
}

function withQuery(address: string, query: Record<string, unknown>): string {
	const search = new URLSearchParams();
	for (const [name, value] of Object.entries(query)) {
		if (value === undefined || value === null) continue;
		for (const item of Array.isArray(value) ? value : [value]) search.append(name, String(item));
	}
	const added = search.toString();
	if (!added) return address;
	return `${address}${address.includes('?') ? '&' : '?'}${added}`;
}

/** The service's words for a failure, which may come with a status as if all were well. */
const isRefusal = (data: unknown) =>
	typeof data === 'object' &&
	data !== null &&
	['statusCode', 'error', 'message'].every((field) => field in data);

/** The service names a failure in `message`, or by a bare text. */
function describeFailure(text: string): Pick<Failure, 'data' | 'errorData'> {
	try {
		const answer: ErrorData | string = JSON.parse(text);
		if (typeof answer === 'string') return { data: answer };
		return { data: String(answer.message ?? ''), errorData: answer };
	} catch {
		return { data: text };
	}
}
