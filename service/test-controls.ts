import type { FastifyReply, FastifyRequest } from 'fastify';
import { accountOf, findByEmail, openSession } from './accounts/sessions.ts';
import { bodyOf, listOf, queryOf } from './request.ts';
import { now, setClock } from './clock.ts';
import { fail, type Routes } from './http.ts';
import { valueAt } from './pagination.ts';
import { createState } from './seed/index.ts';
import { seedSeason, type SeasonStage } from './shop/seed-season.ts';

/** Rule set by a test that delays, changes or replaces the responses to matching requests. */
export interface Rule {
	/** HTTP method; undefined matches all of them. */
	method?: string;
	/** Part of the request's URL; "*" matches any text. */
	path: string;
	/** Number of requests that the rule still applies to. */
	times?: number;
	/** In ms. */
	delay?: number;
	/** Holds the request until a test posts to `/_test/release`. */
	held?: boolean;
	/** HTTP status to send; 0 breaks the connection, undefined sends the service's own response. */
	status?: number;
	/** Body to send: an error code, an HTML page if it begins with "<", or a JSON value. */
	body?: unknown;
	/** Keeps the connection open without ever responding. */
	unanswered?: boolean;
	/** Processes the request, but breaks the connection before the response is sent. */
	lost?: boolean;
	/** Changes fields of the service's own response: {"page.0.genres": null}. */
	patch?: Record<string, unknown>;
	/**
	 * Repeats the entries of a list in the response up to a length: {"page": 1000}, or {"": 1000} if the
	 * whole response is a list.
	 */
	grow?: Record<string, number>;
	/** Adds duplicate and incomplete entries to all lists of the response. */
	odd?: boolean;
}

type Changes = Pick<Rule, 'patch' | 'grow' | 'odd' | 'lost'>;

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

/** Reports a rule whose field doesn't exist in the response, which is a mistake of the test. */
const notThere = (place: string) => fail(500, `TEST_ERROR.NOTHING_AT ${place}`);

const idFields = ['_id', 'libraryId', 'pathName'];
/** Fields that are missing in references to deleted users and series. */
const nameFields = /^(name|title|titleIT|username|text|image|\w+Image)$/;

/** Adds incomplete and duplicate copies of the first entry to each list, like faulty database records. */
function withOddEntries(value: unknown): unknown {
	if (typeof value !== 'object' || value === null) return value;
	if (!Array.isArray(value)) {
		return Object.fromEntries(
			Object.entries(value).map(([key, one]) => [key, withOddEntries(one)])
		);
	}
	const [first, ...others] = value.map(withOddEntries);
	if (typeof first !== 'object' || first === null) return [...value.slice(0, 1), ...value];
	const copy = (suffix: string, has: (field: string) => boolean) =>
		Object.fromEntries(
			Object.entries(first)
				.filter(([field]) => has(field))
				.map(([field, one]) => [field, idFields.includes(field) ? one + suffix : one])
		);
	return [
		first,
		copy('-nameless', (field) => !nameFields.test(field)),
		copy('-bare', (field) => idFields.includes(field)),
		copy('', (field) => !idFields.includes(field)),
		{},
		first,
		...others
	];
}

function changed(response: unknown, { patch = {}, grow = {}, odd }: Changes): unknown {
	const own = JSON.parse(JSON.stringify(response));
	const copy = odd ? withOddEntries(own) : own;
	const at = (place: string) => (place ? valueAt(copy, place) : copy);
	for (const [place, length] of Object.entries(grow)) {
		const list = at(place);
		if (!Array.isArray(list) || !list.length) return notThere(place);
		const own = list.length;
		for (let index = own; index < length; index++) {
			const entry = { ...list[index % own] };
			for (const id of idFields) if (id in entry) entry[id] += `-${index}`;
			list.push(entry);
		}
	}
	for (const [place, value] of Object.entries(patch)) {
		const [, parent = '', key = ''] = /^(?:(.*)\.)?(.+)$/.exec(place) ?? [];
		const holder = at(parent);
		if (!holder || typeof holder !== 'object') return notThere(place);
		Object.assign(holder, { [key]: value });
	}
	return copy;
}

async function sendInstead(reply: FastifyReply, status: number, body: unknown): Promise<void> {
	reply.code(status);
	if (body === undefined) return reply.send();
	if (typeof body !== 'string') {
		// Fastify would send null as an empty body.
		return reply.type('application/json').send(JSON.stringify(body));
	}
	if (body.startsWith('<')) return reply.type('text/html').send(body);
	return reply.send({ statusCode: status, error: 'Set by a test', message: body });
}

/** Endpoints with which tests change responses, the clock and the state, and inspect requests. */
export const testControls: Routes = (app, state) => {
	let rules: Rule[] = [];
	let release = Promise.withResolvers<void>();
	let seen: Seen[] = [];
	const changes = new WeakMap<FastifyRequest, Changes>();

	const isOwn = ({ url }: FastifyRequest) => url.startsWith('/_test/');

	app.addHook('preHandler', async (request: FastifyRequest, reply: FastifyReply) => {
		if (isOwn(request) || request.method === 'OPTIONS') return;
		const { method, url, body, headers } = request;
		seen.push({ method, url, body, headers, time: now().toISOString() });
		if (seen.length > longestList) seen = seen.slice(-longestList / 2);

		const rule = rules.find((one) => one.times !== 0 && fits(one, request));
		if (!rule) return;
		rule.times = (rule.times ?? 1) - 1;
		if (rule.delay) await new Promise((resolve) => setTimeout(resolve, rule.delay));
		if (rule.held) await release.promise;
		if (rule.unanswered || rule.status === 0) {
			reply.hijack();
			if (!rule.unanswered) request.raw.socket.destroy();
			return;
		}
		if (rule.patch || rule.grow || rule.odd || rule.lost) changes.set(request, rule);
		if (rule.status !== undefined) await sendInstead(reply, rule.status, rule.body);
	});

	app.addHook('preSerialization', async (request, _reply, response) => {
		const rule = changes.get(request);
		if (rule?.lost) request.raw.socket.destroy();
		// An error in the rule triggers this hook again, and the rule must not change the error response.
		changes.delete(request);
		return rule ? changed(response, rule) : response;
	});

	app.post('/_test/answers', (request) => {
		const rule = request.body as Rule;
		if (!rule?.path) fail(400, 'path is missing');
		rules.push({ ...rule });
	});

	app.delete('/_test/answers', () => {
		rules = [];
	});

	/** Continues the held requests, and stops holding later ones. */
	app.post('/_test/release', () => {
		for (const rule of rules) rule.held = false;
		release.resolve();
		release = Promise.withResolvers();
	});

	/** Received requests, oldest first; `path` filters them by a part of their URL. */
	app.get('/_test/requests', (request) => {
		const path = listOf(queryOf(request).path)[0] ?? '';
		return seen.filter(({ url }) => url.includes(path));
	});

	app.delete('/_test/requests', () => {
		seen = [];
	});

	/** {time}: sets the clock; without `time`, resets it to the real time. */
	app.post('/_test/clock', (request) => {
		const { time } = bodyOf<{ time: string }>(request);
		const date = time === undefined ? undefined : new Date(time);
		if (date && Number.isNaN(date.getTime())) fail(400, 'time is not a date');
		setClock(date);
		return { time: now().toISOString() };
	});

	/** {maintenance, version}: sets the results of the app's maintenance and version checks. */
	app.post('/_test/switches', (request) => {
		const { maintenance, version } = bodyOf<typeof state.switches>(request);
		if (maintenance !== undefined) state.switches.maintenance = maintenance;
		if (version !== undefined) state.switches.version = version;
		return state.switches;
	});

	/** {stage}: sets the season to "coming", "offered", "running" or "ended". */
	app.post('/_test/season', (request) => {
		seedSeason(state, bodyOf<{ stage: SeasonStage }>(request).stage);
	});

	/** {email, token}: signs the user in without the sign-in form. */
	app.post('/_test/sessions', (request) => {
		const { email, token } = bodyOf<{ email: string; token: string }>(request);
		const user = findByEmail(state, email);
		if (!user) fail(404, 'no user has this e-mail address');
		accountOf(state, user).verified = true;
		return { token: openSession(state, user, token) };
	});

	/** {email}: simulates that the user is reading on another device. */
	app.post('/_test/reader', (request) => {
		const user = findByEmail(state, bodyOf<{ email: string }>(request).email);
		if (!user) fail(404, 'no user has this e-mail address');
		state.readerSessions = state.readerSessions.filter(({ userId }) => userId !== user._id);
		const lastRequest = now().getTime() + 24 * 60 * 60 * 1000;
		const token = 'another device';
		state.readerSessions.push({ userId: user._id, token, lastRequest, resets: [] });
	});

	/**
	 * Recreates the demo data, whose dates are relative to the clock. Keeps the sessions, so that an open app
	 * stays signed in.
	 */
	app.post('/_test/reset', (request) => {
		const { keepSessions = true } = bodyOf<{ keepSessions: boolean }>(request);
		rules = [];
		seen = [];
		const { sessions } = state;
		Object.assign(state, createState());
		if (!keepSessions) return;
		const known = new Set(state.users.map(({ _id }) => _id));
		state.sessions.push(...sessions.filter(({ userId }) => known.has(userId)));
	});
};
