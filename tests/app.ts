/**
 * What every road test starts from: the app under a host name of the test's own, for which the
 * stand-in service keeps a state of its own.
 */
import { randomUUID } from 'node:crypto';
import { request } from 'node:http';
import { extname } from 'node:path';
import {
	test as base,
	expect,
	type BrowserContext,
	type Locator,
	type Page,
	type Request
} from 'playwright/test';
import type { Rule } from '../service/controls.ts';
import type { SeasonStage } from '../service/shop/seed-season.ts';
import { APP_PORT, SERVICE_PORT } from './ports.ts';
import { skipIntroduction } from './skip-introduction.ts';

export { expect };

/** What can happen to a call: `service.answer({ path: '/notification', ...faults.refused })`. */
export const faults = {
	refused: { status: 500, body: 'DOWN' },
	'too busy': { status: 503, body: 'BUSY' },
	"a gateway's page": { status: 502, body: '<h1>Bad Gateway</h1>' },
	"a gateway's page, as if all were well": { status: 200, body: '<h1>Sign in to the Wi-Fi</h1>' },
	'an error, as if all were well': { status: 200, body: 'DOWN' },
	'cut off': { status: 0 },
	unanswered: { unanswered: true },
	slow: { delay: 3000 },
	empty: { status: 204 },
	null: { status: 200, body: null }
} satisfies Record<string, Partial<Rule>>;

export class Service {
	#host: string;

	constructor(host: string) {
		this.#host = host;
	}

	/** Sets what happens to the next call, or calls, of an address. */
	answer = (rule: Rule) => this.#call('POST', '/_test/answers', rule);
	/** Back to the service's own answers. */
	recover = () => this.#call('DELETE', '/_test/answers');
	/** Answers the calls that were `held`. */
	release = () => this.#call('POST', '/_test/release');
	/** The calls received so far whose address holds `path`. */
	requests = (path: string) =>
		this.#call<{ method: string; url: string; body: unknown }[]>(
			'GET',
			`/_test/requests?path=${encodeURIComponent(path)}`
		);
	switch = (switches: { maintenance?: boolean; version?: string }) =>
		this.#call('POST', '/_test/switches', switches);
	setClock = (time?: string) => this.#call('POST', '/_test/clock', { time });
	/** What is paid from now on shows only after so many reads of the wallet or the subscription. */
	delayPayments = (delay: number) => this.#call('POST', '/_test/payments', { delay });
	/** How far the seasonal pass is. */
	setSeason = (stage: SeasonStage) => this.#call('POST', '/_test/season', { stage });
	/** Another device of this person holds the reading session from now on. */
	readElsewhere = (email = 'lettore@example.com') => this.#call('POST', '/_test/reader', { email });

	/** What somebody else, or another device, does meanwhile. */
	async callAs<T>(username: string, method: string, path: string, body?: object): Promise<T> {
		const token = await this.#sessionOf(`${username}@example.com`);
		const address = path.startsWith('/social/') ? path : `/main/v1${path}`;
		return this.#call<T>(method, address, body, token);
	}

	async #sessionOf(email: string): Promise<string> {
		const { token } = await this.#call<{ token: string }>('POST', '/_test/sessions', { email });
		return token;
	}

	/** Opens the app as this user from the next page on, as if they had signed in before. */
	async signIn(page: Page, email = 'lettore@example.com'): Promise<void> {
		const token = await this.#sessionOf(email);
		const user = await this.#call('GET', '/main/v1/users', undefined, token);
		await page.addInitScript(
			({ token, user }) => {
				// Only once, or a reload would sign in again whoever has signed out.
				if (sessionStorage.signedIn) return;
				sessionStorage.signedIn = 'yes';
				localStorage['CapacitorStorage.user'] = user;
				localStorage['CapacitorStorage.logged'] = token;
			},
			{ token, user: JSON.stringify(user) }
		);
	}

	#call<T>(method: string, path: string, body?: unknown, token?: string): Promise<T> {
		const headers = {
			// Only browsers know where the names below "localhost" lead.
			host: `${this.#host}:${SERVICE_PORT}`,
			...(body !== undefined && { 'content-type': 'application/json' }),
			...(token && { authorization: `Bearer ${token}` })
		};
		return new Promise((resolve, reject) => {
			const call = request(
				// A kept connection may end just when the next call begins.
				{ host: '127.0.0.1', port: SERVICE_PORT, method, path, headers, agent: false },
				async (answer) => {
					const text = (await answer.toArray()).join('');
					if (answer.statusCode! < 300) resolve(text === '' ? undefined : JSON.parse(text));
					else reject(new Error(`${method} ${path}: ${answer.statusCode} ${text}`));
				}
			);
			call.on('error', reject);
			call.end(body === undefined ? undefined : JSON.stringify(body));
		});
	}
}

interface Options {
	/** Nobody has opened the app on this device yet. */
	newDevice: boolean;
}

/* eslint-disable no-empty-pattern -- the runner asks for a pattern */
export const test = base.extend<Options & { hostName: string; service: Service }>({
	newDevice: [false, { option: true }],
	context: async ({ context, newDevice }, use) => {
		if (!newDevice) await context.addInitScript(skipIntroduction);
		const warnings: string[] = [];
		context.on('console', (message) => {
			if (message.text().includes('[svelte]')) warnings.push(message.text());
		});
		await use(context);
		expect(warnings, 'warnings of Svelte').toEqual([]);
	},
	hostName: async ({}, use) => use(`${randomUUID()}.localhost`),
	page: async ({ page }, use) => {
		lookBeforeTapping(page);
		await use(page);
	},
	baseURL: async ({ hostName }, use) => use(`http://${hostName}:${APP_PORT}`),
	service: async ({ hostName }, use) => use(new Service(hostName))
});

/**
 * Whoever taps one place twice has a look in between. Tests are faster than that, and the app drops
 * taps on what nobody can have seen.
 */
function lookBeforeTapping(page: Page): void {
	const locators = Object.getPrototypeOf(page.locator('html')) as Record<
		'click' | 'dblclick' | 'tap' | 'check',
		((options?: { force?: boolean }) => Promise<void>) & { looks?: true }
	>;
	if (locators.click.looks) return;
	for (const name of ['click', 'dblclick', 'tap', 'check'] as const) {
		const act = locators[name];
		locators[name] = async function (this: Locator, options?: { force?: boolean }) {
			// It may still be on its way there. The runner's own trial would be a tap that the app hears.
			if (!options?.force)
				await expect(() => this.scrollIntoViewIfNeeded({ timeout: 5000 })).toPass();
			await this.evaluate(untilSeen);
			await act.call(this, options);
		};
		locators[name].looks = true;
	}
}

/**
 * Until the element can be tapped: its popup has come to rest, at whose end it moves so slowly that it
 * seems to stand, and the last one has gone. Where the last tap was, it then has to be seen for a while.
 */
async function untilSeen(element: Element): Promise<void> {
	type Place = Record<'x' | 'y', number>;
	const app = window as { lastTap?: Place };
	if (!app.lastTap) {
		app.lastTap = { x: -Infinity, y: -Infinity };
		addEventListener('pointerdown', ({ x, y }) => (app.lastTap = { x, y }), true);
	}
	const layer = element.closest('.popup-layer');
	const isMoving = () =>
		[...(layer?.children ?? [])].some((part) =>
			part.getAnimations().some(({ playState }) => playState === 'running')
		);
	let looks = 0;
	// Whatever never stands is the runner's to judge.
	for (let count = 0; count < 100; count++) {
		const { x, y, width, height } = element.getBoundingClientRect();
		const place = { x: x + width / 2, y: y + height / 2 };
		const top = document.elementFromPoint(place.x, place.y);
		const isCovered = top !== null && top.closest('.popup-layer') !== layer;
		const isNear = Math.hypot(place.x - app.lastTap.x, place.y - app.lastTap.y) < 40;
		looks = isCovered || isMoving() ? 0 : looks + 1;
		if (looks > (isNear ? 12 : 0)) return;
		await new Promise((done) => setTimeout(done, 50));
	}
}

/**
 * Until the next tap counts by itself, and not as the second one of a double tap. In short steps of the
 * page's own clock: a busy one sees late what has come under the finger.
 */
export const pauseBetweenTaps = (page: Page) =>
	page.evaluate(async () => {
		for (let count = 0; count < 12; count++) await new Promise((done) => setTimeout(done, 50));
	});

/** Until the app has the answer to a request, however late, and shows what it makes of it. */
export async function untilAnswered(page: Page, request: Promise<Request>): Promise<void> {
	await (await (await request).response())?.finished();
	await page.evaluate(() => new Promise((done) => requestIdleCallback(done)));
}

/** The service gets the next call of an address, but its answer is lost on the way. */
export const loseAnswer = (page: Page, end: string) =>
	page.evaluate((end) => {
		const { fetch } = window;
		window.fetch = async (address, options) => {
			const answer = await fetch(address, options);
			if (!String(address).endsWith(end)) return answer;
			window.fetch = fetch;
			throw new TypeError('The answer is lost.');
		};
	}, end);

/** The network goes for a moment, as in a lift: the app says so, and then goes on. */
export async function loseNetwork(page: Page): Promise<void> {
	const notice = page.getByRole('heading', { name: 'Sei offline' });
	await page.context().setOffline(true);
	await expect(notice).toBeVisible();
	await page.context().setOffline(false);
	await expect(notice).toBeHidden();
}

/** Something that only phones do: a "link" or "push-tapped" arrives, "back" is pressed. */
export async function fromPhone(page: Page, name: string, detail?: object): Promise<void> {
	// The app may not listen yet.
	await page.waitForFunction(
		({ name, detail }) =>
			!dispatchEvent(new CustomEvent(`phone:${name}`, { detail, cancelable: true })),
		{ name, detail },
		{ polling: 50 }
	);
}

/** The phone puts the app away, and may end it at any moment. */
export const leaveApp = (page: Page) =>
	page.evaluate(() => {
		Object.defineProperty(document, 'hidden', { value: true, configurable: true });
		document.dispatchEvent(new Event('visibilitychange'));
	});

export const returnToApp = (page: Page) =>
	page.evaluate(() => {
		Object.defineProperty(document, 'hidden', { value: false, configurable: true });
		document.dispatchEvent(new Event('visibilitychange'));
	});

/** On a phone the app's own files lie on the device: they come without a network too. */
export async function installApp(context: BrowserContext): Promise<void> {
	// What doesn't come from this machine may not call it unasked.
	await context.grantPermissions(['local-network-access']);
	await context.route(
		({ port }) => port === String(APP_PORT),
		(route) => {
			const { pathname } = new URL(route.request().url());
			return route.fulfill({ path: `build${extname(pathname) ? pathname : '/index.html'}` });
		}
	);
}

/** Gives the form that has opened an e-mail address and a password, and answers the form. */
export async function signInByForm(
	page: Page,
	email = 'lettore@example.com',
	password = 'Fumetti123'
) {
	const field = page.locator('input[name=password]');
	const form = page.locator('[role=dialog]:not([inert])', { has: field });
	await form.getByLabel('Email').fill(email);
	await form.locator(field).fill(password);
	await form.getByRole('button', { name: 'Accedi', exact: true }).click();
	return form;
}

export async function signOut(page: Page) {
	await page.goto('/menu');
	await page.getByText('Logout').click();
	await page.getByRole('button', { name: 'Esci' }).click();
	await expect(page).toHaveURL('/home');
}

/** Pays by card for what has been chosen, and answers the payment page that opens for it. */
export async function payByCard(page: Page, inWindow = true): Promise<Page> {
	await page.getByRole('button', { name: 'Continua' }).click();
	await page.getByRole('radio', { name: 'Carta' }).check();
	await page.getByRole('checkbox', { name: 'Accetto' }).check();
	const opened = inWindow ? page.waitForEvent('popup') : page;
	await page.getByRole('button', { name: 'Procedi' }).dblclick();
	return opened;
}

/** In the shop: chooses who gets what is about to be bought. */
export async function giveToMarta(page: Page) {
	const gift = page.getByRole('dialog', { name: 'A chi lo regali?' });
	await gift.getByRole('textbox').fill('marta');
	await gift.getByRole('button', { name: 'marta_vignette' }).click();
	await gift.getByRole('button', { name: 'Conferma' }).click();
}

export async function openPass(page: Page) {
	await page.goto('/menu');
	await page.getByRole('button', { name: /^Merende spaziali/ }).click();
	return page.getByRole('dialog', { name: 'Merende spaziali' });
}

/** As somebody who has seen the reader's guide. */
export const skipGuide = (page: Page) =>
	page.addInitScript(() => {
		localStorage['CapacitorStorage.dontShowAnymore'] = '["reader-guide"]';
	});

/** The reader's controls leave soon after a chapter has opened; taps turn pages from then on. */
export async function settle(page: Page) {
	await expect(page.locator('#readerContainer :is(canvas, img):visible').first()).toBeVisible();
	// They come after the first page.
	await expect(page.locator('[data-side=bottom]')).toBeAttached();
	await expect(page.getByRole('slider')).toBeHidden();
}

/** Follows a link to a series, which opens over whatever is shown, and answers its popup. */
export async function openSerie(page: Page, pathName: string, title: string) {
	const popup = page.getByRole('dialog', { name: title });
	if (page.url() === 'about:blank') await page.goto('/menu');
	await fromPhone(page, 'link', { url: `https://x.example/serie/${pathName}` });
	// Without an answer of the service, its name comes with the index. A refusal closes it at once.
	const refused = page.getByText('Si è verificato un errore');
	await expect(popup.or(refused).first()).toBeVisible({ timeout: 15_000 });
	return popup;
}
