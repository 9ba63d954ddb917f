/*
 * Checks how requests get their URL and headers, how failures become results, and when a request
 * is repeated. Fetch is a stub: a test sets its answers, then examines the result or, through
 * `sent`, what was passed to fetch. The stores are part of the input and output: `logged` holds
 * the session token, and `forceLogout` becomes true when the session has expired, so both are
 * reset before each test.
 */
import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import {
	appRootElement,
	forceLogout,
	logged,
	offlineNavigation,
	pendingRequests
} from '../stores.ts';
import { recoverPassword } from './accounts.ts';
import { apiDelete, apiGet, apiPost, path } from './request.ts';

const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();
vi.stubGlobal('fetch', send);

/**
 * An undefined body becomes null, because a Response with status 204 can't have a body.
 */
const answer = (body: unknown, status = 200) =>
	new Response(body === undefined ? null : JSON.stringify(body), { status });
const sent = () => {
	const [url, init] = send.mock.lastCall!;
	// Removes the protocol and host, so that the expected URLs start with the path.
	return { url: url.replace(/^.*?\/\/[^/]+/, ''), headers: init.headers as Record<string, string> };
};

beforeEach(() => {
	// The reset also drops queued answers that a test didn't use. The default creates a Response
	// per call, as a body can be read only once.
	send.mockReset().mockImplementation(async () => answer({}));
	logged.set('');
	forceLogout.set(false);
});

// Undefined parameters are omitted, lists repeat their name, and an address with a query is
// continued with `&`. `isSocial` selects the service and isn't sent. The dots in `..` are encoded
// twice, because URL parsers also treat `%2E%2E` as the parent folder.
test.each([
	[
		'series/search',
		{ title: 'a&b', limit: undefined, isPublic: true },
		'/main/v1/series/search?title=a%26b'
	],
	['/reviews', { isSocial: true, names: ['a', 'b'] }, '/social/v1/reviews?names=a&names=b'],
	['/x?download=true', { page: 0 }, '/main/v1/x?download=true&page=0'],
	[path`/users/${'a/../b?c#d'}`, {}, '/main/v1/users/a%2F..%2Fb%3Fc%23d'],
	[path`/users/${'..'}/friends`, {}, '/main/v1/users/%252E%252E/friends']
])('builds the URL of %s with the parameters %o', async (address, params, expected) => {
	await apiGet(address, { params });
	expect(sent().url).toBe(expected);
});

test('only sends the session token to the service', async () => {
	logged.set('stored');
	// An empty `jwt` counts as none, so the stored token is used.
	await apiGet('/a', { params: { jwt: '' } });
	expect(sent().headers.Authorization).toBe('Bearer stored');
	await apiGet('/a', { params: { jwt: 'new' } });
	expect(sent().headers.Authorization).toBe('Bearer new');
	await recoverPassword({ email: 'ada@example.com' });
	expect(sent().headers).not.toHaveProperty('Authorization');
	// An upload goes to another host: the address stays unchanged, and even an explicit `jwt`
	// isn't sent. Without a content type here, fetch adds the one for the form data.
	await apiPost('https://storage.example/put', {
		params: { isUpload: true, jwt: 'new' },
		body: new FormData()
	});
	expect(sent().headers).toEqual({});
	expect(send.mock.lastCall![0]).toBe('https://storage.example/put');
});

test('never rejects', async () => {
	send.mockResolvedValueOnce(answer(undefined, 204));
	expect(await apiGet('/a')).toEqual({ data: undefined, error: false, statusCode: 204 });
	const body = { statusCode: 404, error: 'Not Found', message: 'SERIES_ERROR.SERIES_NOT_FOUND' };
	send.mockResolvedValueOnce(answer(body, 404));
	expect(await apiDelete('/a', { body: {} })).toEqual({
		data: body.message,
		error: true,
		statusCode: 404,
		errorData: body
	});
	// Some proxies answer an error with status 200.
	send.mockResolvedValueOnce(answer(body, 200));
	expect(await apiGet('/a')).toMatchObject({ data: body.message, error: true });
	// An error page keeps its status and text. With status 200, text that isn't JSON is a failure
	// with status code 0, like a lost connection.
	send.mockResolvedValueOnce(new Response('<html>', { status: 502 }));
	expect(await apiGet('/a')).toMatchObject({ data: '<html>', error: true, statusCode: 502 });
	send.mockResolvedValueOnce(new Response('<html>the Wi-Fi wants a password'));
	expect(await apiGet('/a')).toMatchObject({ error: true, statusCode: 0 });
	send.mockRejectedValueOnce(new TypeError('offline'));
	expect(await apiGet('/a')).toMatchObject({ error: true, statusCode: 0 });
	// Failed requests must lower the counter too, or it would stay above 0.
	expect(get(pendingRequests)).toBe(0);
});

test('repeats a GET request after a lost connection', async () => {
	vi.stubGlobal('navigator', { onLine: true });
	send.mockImplementationOnce(async () => {
		// The device goes offline at the moment of the failure, which makes this a lost
		// connection.
		vi.stubGlobal('navigator', { onLine: false });
		throw new TypeError('offline');
	});
	const read = apiGet('/a');
	await vi.waitFor(() => expect(send).toHaveBeenCalled());
	// Lets the failed request reach the point where it waits for the connection.
	await new Promise((resolve) => setTimeout(resolve));
	// Svelte stores only notify on a changed value, so the store has to become true before false
	// can announce the connection.
	for (const offline of [true, false]) offlineNavigation.set(offline);
	expect(await read).toMatchObject({ error: false });
	expect(send).toHaveBeenCalledTimes(2);
});

test('an expired session asks for a new sign-in, other 401 errors don’t', async () => {
	logged.set('stored');
	// A wrong password, a request with a reader token and one with another `jwt` also get a 401,
	// but none of them says anything about the stored session.
	const message = 'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';
	send.mockResolvedValueOnce(answer({ message }, 401));
	await apiPost('/a', { body: {} });
	send.mockImplementation(async () => answer({ message: 'X' }, 401));
	await apiGet('/chapter', { headers: { 'x-reader-token': '' } });
	await apiGet('/a', { params: { jwt: 'another' } });
	expect(get(forceLogout)).toBe(false);
	await apiGet('/a');
	expect(get(forceLogout)).toBe(true);
});

test('repeats requests after the user has signed in again', async () => {
	appRootElement.set({} as HTMLElement);
	logged.set('old');
	// Answers according to the token, so the repeated request only succeeds if it carries the new
	// one.
	send.mockImplementation(async (_, { headers }) =>
		(headers as Record<string, string>).Authorization === 'Bearer old'
			? answer({ message: 'X' }, 401)
			: answer({ done: true })
	);
	const saved = apiPost('/review', { body: { text: 'long' } });
	await vi.waitFor(() => expect(get(forceLogout)).toBe(true));
	// The token is replaced before `forceLogout` ends the wait, since a repetition with the old
	// one would fail again.
	logged.set('new');
	forceLogout.set(false);
	expect(await saved).toMatchObject({ data: { done: true } });
	expect(send).toHaveBeenCalledTimes(2);
	// beforeEach doesn't reset this store.
	appRootElement.set(undefined);
});

test('aborts a request without a response', async () => {
	vi.useFakeTimers();
	// Doesn't answer and only rejects when the signal aborts, as fetch does.
	send.mockImplementation(
		(_, { signal }) =>
			new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason)))
	);
	const list = apiGet('/list');
	// The asynchronous variant also runs promise callbacks between timers, which the request needs
	// to proceed.
	await vi.advanceTimersByTimeAsync(15_000);
	expect(await list).toMatchObject({ error: true, statusCode: 0 });
	vi.useRealTimers();
});

test('treats null as undefined', async () => {
	// The null entry, the null field and the null tag disappear. toMatchObject is used because
	// decode adds the names of emptied fields under a symbol.
	send.mockResolvedValueOnce(answer({ page: [null, { genres: null, tags: [null, 'a'] }] }));
	expect(await apiGet('/a')).toMatchObject({ data: { page: [{ tags: ['a'] }] } });
	expect(await apiGet('/a')).toEqual({ data: {}, error: false, statusCode: 200 });
});
