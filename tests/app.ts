/**
 * Fixtures of all end-to-end tests. Each test opens the app under its own host name, for which the
 * stand-in service keeps a separate state.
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
import type { Rule } from '../service/test-controls.ts';
import type { SeasonStage } from '../service/shop/seed-season.ts';
import { APP_PORT, SERVICE_PORT } from './ports.ts';
import { skipIntroduction } from './skip-introduction.ts';

export { expect };

/** Faulty responses, for example: `service.answer({ path: '/notification', ...faults.refused })`. */
export const faults = {
	refused: { status: 500, body: 'DOWN' },
	'too busy': { status: 503, body: 'BUSY' },
	"a gateway's page": { status: 502, body: '<h1>Bad Gateway</h1>' },
	'answered with a gateway’s page and status 200': {
		status: 200,
		body: '<h1>Sign in to the Wi-Fi</h1>'
	},
	'answered with an error and status 200': { status: 200, body: 'DOWN' },
	'cut off': { status: 0 },
	unanswered: { unanswered: true },
	empty: { status: 204 },
	null: { status: 200, body: null },
	'with duplicate and incomplete records': { odd: true }
} satisfies Record<string, Partial<Rule>>;

export class Service {
	#host: string;

	constructor(host: string) {
		this.#host = host;
	}

	/** Replaces the response to the next request, or requests, that match the rule. */
	answer = (rule: Rule) => this.#call('POST', '/_test/answers', rule);
	/** Removes all rules set with `answer`. */
	recover = () => this.#call('DELETE', '/_test/answers');
	/** Sends the responses that rules with `held` have delayed. */
	release = () => this.#call('POST', '/_test/release');
	/** Returns the requests received so far whose URL contains `path`. */
	requests = (path: string) =>
		this.#call<{ method: string; url: string; body: unknown }[]>(
			'GET',
			`/_test/requests?path=${encodeURIComponent(path)}`
		);
	switch = (switches: { maintenance?: boolean; version?: string }) =>
		this.#call('POST', '/_test/switches', switches);
	setClock = (time?: string) => this.#call('POST', '/_test/clock', { time });
	/** Recreates the demo data, whose dates are relative to the clock. Can also end all sessions. */
	reset = ({ keepSessions = true } = {}) => this.#call('POST', '/_test/reset', { keepSessions });
	/**
	 * Simulates slow payments: they only become visible after this number of requests for the wallet or
	 * subscription.
	 */
	delayPayments = (delay: number) => this.#call('POST', '/_test/payments', { delay });
	setSeason = (stage: SeasonStage) => this.#call('POST', '/_test/season', { stage });
	/** Simulates another device that takes over the user's reading session. */
	readElsewhere = (email = 'lettore@example.com') => this.#call('POST', '/_test/reader', { email });

	/** Sends a request as another user, or as another device of the same user. */
	async callAs<T>(username: string, method: string, path: string, body?: object): Promise<T> {
		const token = await this.#sessionOf(`${username}@example.com`);
		const address = path.startsWith('/social/') ? path : `/main/v1${path}`;
		return this.#call<T>(method, address, body, token);
	}

	async #sessionOf(email: string): Promise<string> {
		const { token } = await this.#call<{ token: string }>('POST', '/_test/sessions', { email });
		return token;
	}

	/** Signs the user in before the next page is loaded. */
	async signIn(page: Page, email = 'lettore@example.com'): Promise<void> {
		const token = await this.#sessionOf(email);
		const user = await this.#call('GET', '/main/v1/users', undefined, token);
		await page.addInitScript(
			({ token, user }) => {
				// Only on the first load; otherwise, a reload would sign the user in again after a sign-out.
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
			// Browsers resolve subdomains of "localhost", but Node.js may not, so the host name is sent as a
			// header.
			host: `${this.#host}:${SERVICE_PORT}`,
			...(body !== undefined && { 'content-type': 'application/json' }),
			...(token && { authorization: `Bearer ${token}` })
		};
		return new Promise((resolve, reject) => {
			const call = request(
				// Without keep-alive, because the server may close an idle connection just before the next
				// request.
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
	/** Starts with an empty storage, so that the introduction is displayed. */
	newDevice: boolean;
	/** Uses a browser profile on disk, where Chromium reads large files later than in private windows. */
	onDisk: boolean;
}

/* eslint-disable no-empty-pattern -- the runner asks for a pattern */
export const test = base.extend<Options & { hostName: string; service: Service }>({
	newDevice: [false, { option: true }],
	onDisk: [false, { option: true }],
	context: async ({ context: inMemory, playwright, newDevice, onDisk }, use) => {
		const context = onDisk ? await playwright.chromium.launchPersistentContext('') : inMemory;
		if (!newDevice) await context.addInitScript(skipIntroduction);
		const warnings: string[] = [];
		context.on('console', (message) => {
			if (message.text().includes('[svelte]')) warnings.push(message.text());
		});
		await use(context);
		if (onDisk) await context.close();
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
 * The app ignores taps on elements that have just appeared, because users can't have seen them. Tests are
 * faster than users, so this makes Playwright's click methods wait.
 */
function lookBeforeTapping(page: Page): void {
	const locators = Object.getPrototypeOf(page.locator('html')) as Record<
		'click' | 'dblclick' | 'tap' | 'check' | 'uncheck',
		((options?: { force?: boolean }) => Promise<void>) & { looks?: true }
	>;
	if (locators.click.looks) return;
	for (const name of ['click', 'dblclick', 'tap', 'check', 'uncheck'] as const) {
		const act = locators[name];
		locators[name] = async function (this: Locator, options?: { force?: boolean }) {
			// The element may still be moving. Playwright's trial click isn't used, because the app would
			// receive its events.
			if (!options?.force)
				await expect(() => this.scrollIntoViewIfNeeded({ timeout: 5000 })).toPass();
			await this.evaluate(untilSeen);
			await act.call(this, options);
		};
		locators[name].looks = true;
	}
}

/**
 * Waits until the element can be tapped: its popup's animation has ended and no closing popup covers it.
 * If the previous tap was at the same position, it waits longer.
 */
export async function untilSeen(element: Element): Promise<void> {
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
	// If the element never becomes ready, Playwright's own click reports the reason.
	for (let count = 0; count < 100; count++) {
		// On a slow machine, an animation ends some time before its last frame is painted.
		await new Promise(requestAnimationFrame);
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
 * Waits until the next tap doesn't count as part of a double tap. In short steps of the page's own
 * timers, which run late on a busy machine.
 */
export const pauseBetweenTaps = (page: Page) =>
	page.evaluate(async () => {
		for (let count = 0; count < 12; count++) await new Promise((done) => setTimeout(done, 50));
	});

/** Waits until the response to a request has arrived and the app has processed it. */
export async function untilAnswered(page: Page, request: Promise<Request>): Promise<void> {
	await (await (await request).response())?.finished();
	await page.evaluate(() => new Promise((done) => requestIdleCallback(done)));
}

/** The service processes the next request to this URL, but the app doesn't receive the response. */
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

/** Simulates a short loss of the connection. */
export async function loseNetwork(page: Page): Promise<void> {
	const notice = page.getByRole('heading', { name: 'Sei offline' });
	await page.context().setOffline(true);
	await expect(notice).toBeVisible();
	await page.context().setOffline(false);
	await expect(notice).toBeHidden();
}

/** Dispatches an event of the phone: "link", "push-tapped" or "back". */
export async function fromPhone(page: Page, name: string, detail?: object): Promise<void> {
	// Repeated, because the app may not have added its listener yet.
	await page.waitForFunction(
		({ name, detail }) =>
			!dispatchEvent(new CustomEvent(`phone:${name}`, { detail, cancelable: true })),
		{ name, detail },
		{ polling: 50 }
	);
}

/** Simulates that the app is moved to the background, where the phone may terminate it. */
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

/** Serves the app's files without network access, like an installed phone app. */
export async function installApp(context: BrowserContext): Promise<void> {
	// Chromium asks for permission before a page from outside the local network may access it.
	await context.grantPermissions(['local-network-access']);
	await context.route(
		({ port }) => port === String(APP_PORT),
		(route) => {
			const { pathname } = new URL(route.request().url());
			return route.fulfill({ path: `build${extname(pathname) ? pathname : '/index.html'}` });
		}
	);
}

/** Simulates a new deployment: until the page is reloaded, no further files of its build can be loaded. */
export async function deployNewVersion(page: Page): Promise<void> {
	let reloaded = false;
	await page.route(
		({ port }) => port === String(APP_PORT),
		(route) => {
			reloaded ||= route.request().isNavigationRequest();
			if (reloaded) return route.continue();
			const isVersion = route.request().url().endsWith('/version.json');
			return route.fulfill(isVersion ? { json: { version: 'new' } } : { status: 404 });
		}
	);
}

/** Fills in the sign-in form and submits it. Returns the form. */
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

/** Selects a payment method for the selected item and returns the payment page. */
export async function openPayment(
	page: Page,
	{ method = 'Carta', inWindow = true } = {}
): Promise<Page> {
	await page.getByRole('button', { name: 'Continua' }).click();
	await page.getByRole('radio', { name: method }).check();
	await page.getByRole('checkbox', { name: 'Accetto' }).check();
	const opened = inWindow ? page.waitForEvent('popup') : page;
	await page.getByRole('button', { name: 'Procedi' }).dblclick();
	return opened;
}

/** Selects the recipient of a gift in the coin shop. */
export async function giveToMarta(page: Page) {
	const gift = page.getByRole('dialog', { name: 'A chi lo regali?' });
	await gift.getByPlaceholder('Cerca un amico').fill('marta');
	await gift.getByRole('button', { name: 'marta_vignette' }).click();
	await gift.getByRole('button', { name: 'Conferma' }).click();
}

export async function openPass(page: Page) {
	await page.goto('/menu');
	await page.getByRole('button', { name: /^Merende spaziali/ }).click();
	return page.getByRole('dialog', { name: 'Merende spaziali' });
}

/** Disables the reader's introduction for first-time users. */
export const skipGuide = (page: Page) =>
	page.addInitScript(() => {
		localStorage['CapacitorStorage.dontShowAnymore'] = '["reader-guide"]';
	});

/** Waits until the reader has hidden its toolbars. Taps turn pages from then on. */
export async function settle(page: Page) {
	await expect(page.locator('#readerContainer :is(canvas, img):visible').first()).toBeVisible();
	// The toolbars are rendered after the first page.
	await expect(page.locator('[data-side=bottom]')).toBeAttached();
	await expect(page.getByRole('slider')).toBeHidden();
}

/** Opens a series by deep link and returns its popup. */
export async function openSerie(page: Page, pathName: string, title: string) {
	const popup = page.getByRole('dialog', { name: title });
	if (page.url() === 'about:blank') await page.goto('/menu');
	await fromPhone(page, 'link', { url: `https://x.example/serie/${pathName}` });
	// If the service returns an error, the popup is closed immediately and only the message is visible.
	const refused = page.getByText('Si è verificato un errore');
	await expect(popup.or(refused).first()).toBeVisible();
	return popup;
}
