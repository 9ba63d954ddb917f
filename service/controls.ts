import type { FastifyReply, FastifyRequest } from 'fastify';
import { accountOf, findByEmail, openSession } from './accounts/sessions.ts';
import { bodyOf, listOf, queryOf } from './calls.ts';
import { now, setClock } from './clock.ts';
import { fail, type Routes } from './http.ts';
import { valueAt } from './lists.ts';
import { createState } from './seed/index.ts';
import { seedSeason, type SeasonStage } from './shop/seed-season.ts';

/** What happens to the next calls of an address, instead of their own answer or to it. */
export interface Rule {
	/** Any method when missing. */
	method?: string;
	/** Part of the address; "*" stands for anything. */
	path: string;
	/** How many calls it still happens to. */
	times?: number;
	/** In milliseconds. */
	delay?: number;
	/** It waits for `/_test/release`. */
	held?: boolean;
	/** 0 breaks the connection. Without a status the service's own answer follows. */
	status?: number;
	/** A text is an error code, or a whole page when it begins with "<". */
	body?: unknown;
	/** The connection stays open, and nothing comes. */
	unanswered?: boolean;
	/** The service does what it was asked for, but the connection breaks before it can say so. */
	lost?: boolean;
	/** Changes to the service's own answer: {"page.0.genres": null}. */
	patch?: Record<string, unknown>;
	/** Lists of it are repeated up to so many entries: {"page": 1000}, or {"": 1000} for a bare list. */
	grow?: Record<string, number>;
	/** Every list of it also holds its first entry twice, and copies of it that lack most of it. */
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

/** A place that isn't there is the test's mistake. */
const notThere = (place: string) => fail(500, `TEST_ERROR.NOTHING_AT ${place}`);

const idFields = ['_id', 'libraryId', 'pathName'];
/** Of people and things that are gone. */
const nameFields = /^(name|title|titleIT|username|text|image|\w+Image)$/;

/** As records come that somebody has half deleted, or stored twice. */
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

function changed(answer: unknown, { patch = {}, grow = {}, odd }: Changes): unknown {
	const own = JSON.parse(JSON.stringify(answer));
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
		// The framework would send null as nothing.
		return reply.type('application/json').send(JSON.stringify(body));
	}
	if (body.startsWith('<')) return reply.type('text/html').send(body);
	return reply.send({ statusCode: status, error: 'Set by a test', message: body });
}

/** What tests steer: the answers, delays, the clock, the switches, and what was asked. */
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

	app.addHook('preSerialization', async (request, _reply, answer) => {
		const rule = changes.get(request);
		if (rule?.lost) request.raw.socket.destroy();
		// A mistake in the rule has an answer of its own.
		changes.delete(request);
		return rule ? changed(answer, rule) : answer;
	});

	app.post('/_test/answers', (request) => {
		const rule = request.body as Rule;
		if (!rule?.path) fail(400, 'path is missing');
		rules.push({ ...rule });
	});

	app.delete('/_test/answers', () => {
		rules = [];
	});

	/** Lets go what is held, and whatever comes late to it. */
	app.post('/_test/release', () => {
		for (const rule of rules) rule.held = false;
		release.resolve();
		release = Promise.withResolvers();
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

	/** {stage}: how far the season is: "coming", "offered", "running" or "ended". */
	app.post('/_test/season', (request) => {
		seedSeason(state, bodyOf<{ stage: SeasonStage }>(request).stage);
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
