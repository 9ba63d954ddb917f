/**
 * Popups as history entries: each open popup is a key in SvelteKit's page state. Its entry keeps the URL
 * of the page below, so that the browser's Back button closes the popup.
 */
import { goto, type BeforeNavigate } from '$app/navigation';
import { navigating, page } from '$app/state';
import { tick, untrack } from 'svelte';
import { getPlatform } from '#lib/platform/device.ts';
import { sleep } from '../helpers.ts';
import { detachOfflinePage, hadOpenPopups, historyStep } from './history-entry.ts';
import type { PagePlace, PageState } from '../records.ts';

const POP_TIMEOUT_MS = 1000;
const OFFLINE_PAGE = '/offline';

let queue: Promise<unknown> = Promise.resolve();
/** Number of `closePopup` calls whose step back isn't finished. */
let closing = 0;
/** True while a `history.go` of the app itself is pending. */
let stepping = false;
/** Index of the displayed history entry. On popstate, the browser has already moved to another one. */
let shownStep = 0;
/** `isReturning` for popups that are created some time after their history entry is displayed. */
let cameBack = false;
/** Page state changes that were requested while the offline page covers the current page. */
let waiting: (() => void)[] = [];

/** Resolves when a pending Back or Forward navigation has finished. */
async function arrival(): Promise<void> {
	while (navigating.type === 'popstate') {
		await navigating.complete.catch(() => {});
		await sleep(0);
	}
}

/**
 * Postpones a popstate event to a page that is still loading. The router would take that page for the
 * current one and only update its popups. Must run before the router's own listener.
 */
export function deferPopstate(step: PopStateEvent): void {
	if (navigating.type !== 'popstate' || navigating.to?.url.pathname !== location.pathname) return;
	step.stopImmediatePropagation();
	void arrival().then(() => {
		dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
	});
}

export const isAppNavigating = () => stepping;

/**
 * Updates `shownStep` and runs postponed page state changes. Must be called after every navigation,
 * shallow ones included.
 */
export function onEntryShown(): void {
	cameBack = isReturning();
	shownStep = historyStep();
	if (isPageHidden()) return;
	const changes = waiting;
	waiting = [];
	for (const change of changes) change();
}

/** Number of entries between the displayed one and the one to which the browser has just gone back. */
export const stepsBack = (): number => (historyStep() === 0 ? 0 : shownStep - historyStep());

/** Whether the page or popup that is being created was already open at this history entry. */
export function isReturning(): boolean {
	const type = untrack(() => navigating.type);
	if (type) return type === 'popstate';
	return historyStep() === shownStep ? cameBack : historyStep() < shownStep;
}

/**
 * Reverts a Back navigation of the user before the router handles it. Later history changes are queued
 * until that is done; otherwise they would replace the wrong entry.
 */
export async function undoNavigation(step: PopStateEvent, steps: number): Promise<void> {
	step.stopImmediatePropagation();
	closing++;
	const undone = move(steps);
	await enqueue(() => undone);
	closing--;
}

/** Runs history changes one after the other, since each one is based on the previous page state. */
function enqueue<T>(change: () => Promise<T>): Promise<T> {
	const result = queue.then(arrival).then(change);
	queue = result.catch(() => {});
	return result;
}

/**
 * Shows the offline page as a shallow history entry over the current page, which keeps its popups, form
 * input and scroll position.
 */
export function hidePage(): Promise<void> {
	return enqueue(async () => {
		if (isPageHidden()) return;
		await goto(OFFLINE_PAGE, { shallow: true, state: page.state });
	});
}

/** Closes the offline page, if it is open. */
export function showPage(): Promise<void> {
	return enqueue(async () => {
		if (isPageHidden()) await stepBack();
	});
}

/** Whether the offline page covers the current page. */
export const isPageHidden = () => page.shallow?.url.pathname === OFFLINE_PAGE;

/** The displayed page with its URL and route: the offline page or the current one. */
export const shownPage = () => (isPageHidden() ? page.shallow! : page);

/**
 * Runs a page state change, or postpones it until the offline page has closed. `untrack` keeps calling
 * effects from running again when that happens, which would reopen popups that the user has closed.
 */
const onceSeen = <T>(change: () => Promise<T>): Promise<T> =>
	untrack(isPageHidden) ? new Promise((done) => waiting.push(() => done(change()))) : change();

/** Resolves when all queued history changes are done. */
export async function historySettled(): Promise<void> {
	const last = queue;
	await last;
	if (last !== queue) await historySettled();
}

/**
 * Postpones a navigation that starts while a popup is closing, because the popup's step back would revert
 * it. Returns true if so. Options of the original `goto` other than the URL are lost: await `closePopup`
 * first to keep them.
 */
export function waitForPopups({ to, type, shallow, cancel }: BeforeNavigate): boolean {
	if (closing === 0 || shallow || !to || (type !== 'link' && type !== 'goto')) return false;
	cancel();
	void historySettled().then(() => goto(to.url));
	return true;
}

/**
 * Adds a history entry, or replaces the current one, with the state that `change` returns. The URL stays.
 * An unchanged state adds no entry, so that a double tap doesn't need two steps back.
 */
export function changePageState(
	change: (current: PageState) => PageState,
	replace = false
): Promise<void> {
	return onceSeen(() =>
		enqueue(async () => {
			await tick();
			const state = change(page.state);
			if (!isSame(state, page.state)) await writePageState(state, replace);
		})
	);
}

/** Merges `patch` into the current page state after removing `removeKeys`. */
export function updatePageState(
	patch: PageState = {},
	removeKeys: readonly string[] = [],
	replace = false
): Promise<void> {
	return changePageState((current) => ({ ...without(current, removeKeys), ...patch }), replace);
}

/**
 * Updates the part of the page state that belongs to the page itself, such as its tab. By default this
 * adds a history entry, so that Back reverts it.
 */
export const updatePagePlace = (changes: Partial<PagePlace>, replace = false) =>
	changePageState(
		({ place, ...popups }) => ({ ...popups, place: { ...place, ...changes } }),
		replace
	);

/**
 * Adds state to an open popup that survives a reload: phones discard the page while the user looks up an
 * e-mailed code in another app.
 */
export const persistPopupState = (key: keyof PageState, more: PageState): Promise<void> =>
	enqueue(async () => {
		if (page.state[key]) await writePageState({ ...page.state, ...more }, true, true);
	});

/** Opens the popup of a page state key. `more` sets further keys that the popup reads. */
export function openPopup<Key extends keyof PageState>(
	key: Key,
	value: PageState[Key] = true as PageState[Key],
	more: PageState = {}
): Promise<void> {
	return updatePageState({ ...more, [key]: value });
}

/**
 * Closes the popup of a key and all popups above it. Does nothing if it isn't open any more. When series
 * popups are stacked, `value` tells which one to close; by default it is the top one.
 */
export function closePopup<Key extends keyof PageState>(
	key: Key,
	value?: PageState[Key]
): Promise<void> {
	return onceSeen(() => {
		closing++;
		return enqueue(async () => {
			try {
				await leavePopup(key, value ?? page.state[key]);
			} finally {
				closing--;
			}
		});
	});
}

async function leavePopup<Key extends keyof PageState>(key: Key, open: PageState[Key]) {
	const { pathname } = location;
	while (open && page.state[key] === open && location.pathname === pathname) {
		// Without a previous history entry, only the state can be removed.
		if (!(await stepBack())) return writePageState(without(page.state, [key]), true);
	}
}

/**
 * Closes all popups of the current page. Call it before a navigation to another page, so that Back from
 * there doesn't reopen them.
 */
export function closeAllPopups(): Promise<void> {
	return onceSeen(() =>
		enqueue(async () => {
			const { pathname } = location;
			while (isCovered(page.state) && location.pathname === pathname) {
				if (!(await stepBack())) return writePageState({ place: page.state.place }, true);
			}
		})
	);
}

/**
 * Removes history entries of popups that a reload has closed; going back to them would show no change.
 * Must be called before the router starts.
 */
export async function leaveClosedPopups(): Promise<void> {
	if (location.pathname === OFFLINE_PAGE) detachOfflinePage();
	while (hadOpenPopups() && (await move(-1)));
}

/** Whether the page state contains an open popup. */
export const isCovered = (state: PageState) => Object.keys(state).some((key) => key !== 'place');

/**
 * Goes back `steps` history entries and resolves when the last one is displayed. Opens the home page if
 * there is no previous entry.
 */
export function goBack(steps = 1): Promise<void> {
	return enqueue(async () => {
		for (let left = steps; left > 0; left--) {
			if (history.length === 1 || !(await stepBack())) return goto('/home', { replace: true });
			// iOS ignores a `history.go` that follows the previous one too closely.
			if (left > 1) await sleep(getPlatform() === 'ios' ? 100 : 0);
		}
	});
}

function isSame(one: PageState, other: PageState): boolean {
	const keys = Object.keys({ ...one, ...other }) as (keyof PageState)[];
	return keys.every((key) => JSON.stringify(one[key]) === JSON.stringify(other[key]));
}

function without(state: PageState, keys: readonly string[]): PageState {
	return Object.fromEntries(Object.entries(state).filter(([key]) => !keys.includes(key)));
}

function writePageState(state: PageState, replace: boolean, keepsPopups = false): Promise<void> {
	// Reactive proxies can't be stored in the browser's history.
	const plain: PageState = JSON.parse(JSON.stringify(state));
	// Only the page's own state is restored after a reload; popups are closed.
	const persistState = keepsPopups || !isCovered(plain);
	return goto(location.href, { shallow: true, replace, state: plain, persistState });
}

/** Returns false if there was no such history entry. */
async function move(steps: number): Promise<boolean> {
	const popped = new Promise<boolean>((resolve) => {
		addEventListener('popstate', () => resolve(true), { once: true });
	});
	stepping = true;
	history.go(steps);
	const moved = await Promise.race([popped, sleep(POP_TIMEOUT_MS).then(() => false)]);
	stepping = false;
	return moved;
}

async function stepBack(): Promise<boolean> {
	const before = page.state;
	if (!(await move(-1))) return false;
	// The router updates `page.state` a few ticks after the popstate event.
	const end = Date.now() + POP_TIMEOUT_MS;
	while (page.state === before && Date.now() < end) await sleep(4);
	return true;
}
