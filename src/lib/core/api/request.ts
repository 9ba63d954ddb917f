import { get } from 'svelte/store';
import { PUBLIC_API_URL, PUBLIC_SOCIAL_URL } from '../config.ts';
import { sleep } from '../helpers.ts';
import { reconnectsWithin } from '../network-return.ts';
import { logged, pendingRequests } from '../stores.ts';
import { decode } from './decode.ts';
import { renewSession } from './session-end.ts';

/** Result of every request to the service. The promise never rejects. */
export type ApiResult<T = unknown> = Success<T> | Failure;

export interface Success<T> {
	/** Decoded response body; undefined for status 204. */
	data: T;
	error: false;
	statusCode: number;
}

export interface Failure {
	/** Error code of the service, for example "PASSWORD_INCORRECT". Empty without a response. */
	data: string;
	error: true;
	/** 0 if there was no response. */
	statusCode: number;
	errorData?: ErrorData;
}

/** Body of an error response. */
export interface ErrorData {
	message?: string;
	/** A new reading session token, which the service also sends with some errors. */
	readerToken?: string;
	volumeIdsAlreadyBought?: string[];
	volumeIdsNotPurchasable?: string[];
}

export interface RequestOptions {
	/** Query parameters and the flags below. Undefined values are omitted; arrays repeat the parameter. */
	params?: {
		/** The endpoint works without a session. If there is one, it is sent as well. */
		isPublic?: boolean;
		/** Never sends the stored session: if it has expired, the service would refuse the request. */
		asGuest?: boolean;
		/** Uses the base URL of the community service. */
		isSocial?: boolean;
		hideLoading?: boolean;
		/** For uploads to another host: `path` is an absolute URL, and the session token isn't sent. */
		isUpload?: boolean;
		/** Overrides the stored session token, if not empty. */
		jwt?: string;
		[name: string]: unknown;
	};
	body?: unknown;
	headers?: Record<string, string>;
	/** Timeout in ms. The default depends on the kind of request. */
	limit?: number;
}

/** Timeout for requests whose data a screen is waiting for. */
export const READ_LIMIT_MS = 15_000;
const WRITE_LIMIT_MS = 30_000;
/** Payments take longer, because the service contacts the bank. */
export const PAYMENT_LIMIT_MS = 60_000;

/** How long an unloading page may take until the next one replaces it. */
const LEAVING_MS = 5000;

/**
 * Browsers abort pending requests when a page unloads. Waiting here keeps that from being reported as an
 * error on a page that is about to disappear.
 */
let leaving = Promise.resolve();
for (const event of ['beforeunload', 'pagehide']) {
	globalThis.addEventListener?.(event, () => (leaving = sleep(LEAVING_MS)));
}

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

/** Template tag that URL-encodes the inserted values: path`/users/${name}`. */
export function path(parts: TemplateStringsArray, ...values: (string | number)[]): string {
	return String.raw({ raw: parts }, ...values.map(encodeSegment));
}

/** Browsers resolve "." and ".." as relative path segments, even if they are percent-encoded once. */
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
	const { isPublic: _, asGuest, isSocial, hideLoading, isUpload, jwt, ...query } = params;
	const base = isSocial ? PUBLIC_SOCIAL_URL : PUBLIC_API_URL;
	const address = withQuery(isUpload ? path : join(base, path), query);
	const isForm = body instanceof FormData;
	const usual = method === 'GET' ? READ_LIMIT_MS : WRITE_LIMIT_MS;

	async function send(isRepeated = false): Promise<ApiResult<T>> {
		const token = isUpload ? '' : jwt || (asGuest ? '' : get(logged));
		const headers: Record<string, string> = { ...extraHeaders };
		if (token) headers.Authorization = `Bearer ${token}`;
		if (body !== undefined && !isForm) headers['Content-Type'] = 'application/json';
		const content = isForm ? body : JSON.stringify(body);
		// Responses with personal data must not be stored in the browser's cache.
		const cache: RequestCache = token ? 'no-store' : 'default';
		const call = { method, headers, body: content, cache };
		const { ok, statusCode, text } = await fetchText(address, call, limit ?? usual);
		// decode() throws on HTML, such as the sign-in page of a public Wi-Fi.
		const data = ok && !isUpload ? decode(text) : text;
		if (ok && !isErrorBody(data)) return { data: data as T, error: false, statusCode };

		const failure = describeFailure(text);
		// Status 401 doesn't always mean that the session has expired: the entered password may be wrong, or
		// another device may be reading, which `fetchChapter` checks.
		const isOther = failure.data.endsWith('PASSWORD_INCORRECT') || 'x-reader-token' in headers;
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
		// If the connection was lost during the request, repeat it once the device is online again.
		const isBack = resends && (await reconnectsWithin(READ_LIMIT_MS));
		return (isBack && (await attempt())) || { data: '', error: true, statusCode: 0 };
	} finally {
		if (!hideLoading) pendingRequests.update((count) => count - 1);
	}
}

/**
 * Sends the request and aborts it after `limit` ms. Browsers limit the number of open connections, so a
 * hanging request would block others.
 */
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

/** Some error responses of the service have status 200; their body has these three fields. */
const isErrorBody = (data: unknown) =>
	typeof data === 'object' &&
	data !== null &&
	['statusCode', 'error', 'message'].every((field) => field in data);

/** An error response is either an object with a `message` or a plain string. */
function describeFailure(text: string): Pick<Failure, 'data' | 'errorData'> {
	try {
		const answer: ErrorData | string = JSON.parse(text);
		if (typeof answer === 'string') return { data: answer };
		return { data: String(answer.message ?? ''), errorData: answer };
	} catch {
		return { data: text };
	}
}
