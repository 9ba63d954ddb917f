import type { FastifyReply, FastifyRequest } from 'fastify';
import { accountOf, findByEmail, openSession } from './accounts/sessions.ts';
import { bodyOf, listOf, queryOf } from './calls.ts';
import { now, setClock } from './clock.ts';
import { fail, type Routes } from './http.ts';
import { createState } from './seed/index.ts';

interface Rule {
	/** Any method when missing. */
	method?: string;
	/** Part of the address; "*" stands for anything. */
	path: string;
	/** How many calls the rule still answers or delays. */
	times: number;
	/** 0 breaks the connection. Without a status the call is only delayed. */
	status?: number;
	body?: unknown;
	delay: number;
}

interface Seen {
	method: string;
	url: string;
	body: unknown;
	headers: Record<string, unknown>;
	time: string;
}

const longestList = 2000;

function fits({ method, path }: Rule, request: FastifyRequest): boolean {
	if (method && method.toUpperCase() !== request.method) return false;
	const parts = path.split('*').map((part) => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'));
	return new RegExp(parts.join('.*')).test(request.url);
}

/** What tests steer: the answers, delays, the clock, the switches, and what was asked. */
export const testControls: Routes = (app, state) => {
	let rules: Rule[] = [];
	let seen: Seen[] = [];

	const isOwn = ({ url }: FastifyRequest) => url.startsWith('/_test/');

	app.addHook('preHandler', async (request: FastifyRequest, reply: FastifyReply) => {
		if (isOwn(request) || request.method === 'OPTIONS') return;
		const { method, url, body, headers } = request;
		seen.push({ method, url, body, headers, time: now().toISOString() });
		if (seen.length > longestList) seen = seen.slice(-longestList / 2);

		const rule = rules.find((one) => one.times > 0 && fits(one, request));
		if (!rule) return;
		rule.times -= 1;
		if (rule.delay) await new Promise((resolve) => setTimeout(resolve, rule.delay));
		if (rule.status === undefined) return;
		if (rule.status === 0) {
			reply.hijack();
			request.raw.socket.destroy();
			return;
		}
		const { status, body: answer } = rule;
		// A text alone is an error code.
		const error = { statusCode: status, error: 'Set by a test', message: answer };
		await reply.code(status).send(typeof answer === 'string' && status >= 400 ? error : answer);
	});

	/** {method, path, status, body, delay, times}: the next answer of a call, or only its delay. */
	app.post('/_test/answers', (request) => {
		const { method, path, status, body, delay = 0, times = 1 } = bodyOf<Rule>(request);
		if (!path) fail(400, 'path is missing');
		rules.push({ method, path, status, body, delay, times });
	});

	app.delete('/_test/answers', () => {
		rules = [];
	});

	/** The calls received, oldest first; `path` keeps those whose address holds it. */
	app.get('/_test/requests', (request) => {
		const path = listOf(queryOf(request).path)[0] ?? '';
		return seen.filter(({ url }) => url.includes(path));
	});

	app.delete('/_test/requests', () => {
		seen = [];
	});

	/** {time}: moves the clock; without it, back to the true time. */
	app.post('/_test/clock', (request) => {
		const { time } = bodyOf<{ time: string }>(request);
		const date = time === undefined ? undefined : new Date(time);
		if (date && Number.isNaN(date.getTime())) fail(400, 'time is no date');
		setClock(date);
		return { time: now().toISOString() };
	});

	/** {maintenance, version}: what the switch file and the version check answer. */
	app.post('/_test/switches', (request) => {
		const { maintenance, version } = bodyOf<typeof state.switches>(request);
		if (maintenance !== undefined) state.switches.maintenance = maintenance;
		if (version !== undefined) state.switches.version = version;
		return state.switches;
	});

	/** {email, token}: a signed-in session without the form. */
	app.post('/_test/sessions', (request) => {
		const { email, token } = bodyOf<{ email: string; token: string }>(request);
		const user = findByEmail(state, email);
		if (!user) fail(404, 'nobody has this address');
		accountOf(state, user).verified = true;
		return { token: openSession(state, user, token) };
	});

	/** {email}: another device of this person is reading from now on. */
	app.post('/_test/reader', (request) => {
		const user = findByEmail(state, bodyOf<{ email: string }>(request).email);
		if (!user) fail(404, 'nobody has this address');
		state.readerSessions = state.readerSessions.filter(({ userId }) => userId !== user._id);
		const lastRequest = now().getTime() + 24 * 60 * 60 * 1000;
		const token = 'another device';
		state.readerSessions.push({ userId: user._id, token, lastRequest, resets: [] });
	});

	/** Everything as at the start. Sessions go on, so that an open app stays signed in. */
	app.post('/_test/reset', (request) => {
		const { keepSessions = true } = bodyOf<{ keepSessions: boolean }>(request);
		rules = [];
		seen = [];
		setClock();
		const { sessions } = state;
		Object.assign(state, createState());
		if (!keepSessions) return;
		const known = new Set(state.users.map(({ _id }) => _id));
		state.sessions.push(...sessions.filter(({ userId }) => known.has(userId)));
	});
};
