/**
 * Popups live in the history: each one is a key in the page state of an entry that keeps the
 * address of the page below it, so that the back button closes it.
 */
import { goto, type BeforeNavigate } from '$app/navigation';
import { navigating, page } from '$app/state';
import { tick, untrack } from 'svelte';
import { getPlatform } from '#lib/platform/device.ts';
import { sleep } from '../helpers.ts';
import { endHiddenPage, heldPopups, historyStep } from './history-entry.ts';
import type { PagePlace, PageState } from '../records.ts';

const POP_TIMEOUT_MS = 1000;
const OFFLINE_PAGE = '/offline';

let queue: Promise<unknown> = Promise.resolve();
/** How many popups close by a step that the history has still to take. */
let closing = 0;
/** A step of the app's own is under way. */
let stepping = false;
/** The entry that is shown: the browser has left it already when it tells of a step. */
let shownStep = 0;
/** What is to change on the open page once the user sees that again. */
let waiting: (() => void)[] = [];

/** Resolves once a step back or forward that is under way has come to its page. */
async function arrival(): Promise<void> {
	while (navigating.type === 'popstate') {
		await navigating.complete.catch(() => {});
		await sleep(0);
	}
}

/**
 * Lets a step wait that follows on another to the same page, for which the router would only change
 * the popups: it takes that page for shown already, and would never show it. To be called before
 * the router learns of the step.
 */
export function deferPopstate(step: PopStateEvent): void {
	if (navigating.type !== 'popstate' || navigating.to?.url.pathname !== location.pathname) return;
	step.stopImmediatePropagation();
	void arrival().then(() => {
		dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
	});
}

export const isStepping = () => stepping;

/** To be called whenever another page or other popups are shown. */
export function onEntryShown(): void {
	shownStep = historyStep();
	if (isPageHidden()) return;
	const changes = waiting;
	waiting = [];
	for (const change of changes) change();
}

/** How far the user has just gone back, before the app has followed. */
export const stepsBack = (): number => (historyStep() === 0 ? 0 : shownStep - historyStep());

/**
 * Takes back a step of the user's, before the router learns of it. Whatever changes the history next
 * waits for that, since it would take the place of the page that is shown.
 */
export async function undoStep(step: PopStateEvent, steps: number): Promise<void> {
	step.stopImmediatePropagation();
	closing++;
	const undone = move(steps);
	await enqueue(() => undone);
	closing--;
}

/** One change after the other, since each one starts from the state that the last one left. */
function enqueue<T>(change: () => Promise<T>): Promise<T> {
	const result = queue.then(arrival).then(change);
	queue = result.catch(() => {});
	return result;
}

/**
 * Shows the offline page over the open one, which stays as it is, with its popups and all that was
 * chosen and typed, until a step back leads to it again.
 */
export function hidePage(): Promise<void> {
	return enqueue(async () => {
		if (isPageHidden()) return;
		await goto(OFFLINE_PAGE, { shallow: true, state: page.state });
	});
}

/** Takes the offline page away again, once, whoever asks for it first: the network or the user. */
export function showPage(): Promise<void> {
	return enqueue(async () => {
		if (isPageHidden()) await stepBack();
	});
}

/** Whether the offline page lies over the open one. */
export const isPageHidden = () => page.shallow?.url.pathname === OFFLINE_PAGE;

/** The page that the user sees, with its address and route. */
export const shownPage = () => (isPageHidden() ? page.shallow! : page);

/**
 * A change of the open page, which waits until the user sees that: its entry lies below. An effect that
 * asks for one doesn't run again when the page changes, or it would open anew what the user has closed.
 */
const onceSeen = <T>(change: () => Promise<T>): Promise<T> =>
	untrack(isPageHidden) ? new Promise((done) => waiting.push(() => done(change()))) : change();

/** Resolves once all that was told to open or close has done so. */
export async function historySettled(): Promise<void> {
	const last = queue;
	await last;
	if (last !== queue) await historySettled();
}

/**
 * Lets a move wait that begins while a popup closes, whose step back would undo it; tells whether it
 * does. What `goto` was given besides the address is lost: who needs it awaits `closePopup`.
 */
export function waitForPopups({ to, type, shallow, cancel }: BeforeNavigate): boolean {
	if (closing === 0 || shallow || !to || (type !== 'link' && type !== 'goto')) return false;
	cancel();
	void historySettled().then(() => goto(to.url));
	return true;
}

/**
 * Adds a history entry with the state that `change` makes of the current one; with `replace`,
 * changes the current entry instead. The address stays. A second tap on what is open already adds
 * nothing: it would take two steps back to close it.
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

/** `changePageState` that lays `patch` over the current state, without `removeKeys`. */
export function updatePageState(
	patch: PageState = {},
	removeKeys: readonly string[] = [],
	replace = false
): Promise<void> {
	return changePageState((current) => ({ ...without(current, removeKeys), ...patch }), replace);
}

/**
 * Changes what the page keeps of itself. What opens in the page gets an entry of its own, so that every
 * way back closes it; with `replace`, as for a tab, Back leads out of the page.
 */
export const changePlace = (changes: Partial<PagePlace>, replace = false) =>
	changePageState(
		({ place, ...popups }) => ({ ...popups, place: { ...place, ...changes } }),
		replace
	);

/**
 * Gives the popup of a key, if it is still open, what it goes on with after a reload: phones drop the
 * page of whoever looks for a code in another app.
 */
export const keepOverReload = (key: keyof PageState, more: PageState): Promise<void> =>
	enqueue(async () => {
		if (page.state[key]) await writePageState({ ...page.state, ...more }, true, true);
	});

/** Opens the popup that a page-state key stands for. `more` holds what it reads besides. */
export function openPopup<Key extends keyof PageState>(
	key: Key,
	value: PageState[Key] = true as PageState[Key],
	more: PageState = {}
): Promise<void> {
	return updatePageState({ ...more, [key]: value });
}

/**
 * Closes the popup of a key, with whatever was opened above it. Does nothing when it has gone
 * already: its entry may have been left by the back button or by a navigation. Of popups of one
 * kind that lie over each other (a series opened from a series) only the upper one closes; `value`
 * says which one is meant.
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
		// The first entry of a visit has nothing below it: there only the state can go.
		if (!(await stepBack())) return writePageState(without(page.state, [key]), true);
	}
}

/** Closes whatever lies over the page, so that the way back from the next one doesn't lead there. */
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
 * Leaves the entries of popups that a reload has closed: steps back from them would show nothing. To be
 * called before the router starts.
 */
export async function leaveClosedPopups(): Promise<void> {
	if (location.pathname === OFFLINE_PAGE) endHiddenPage();
	while (heldPopups() && (await move(-1)));
}

/** Whether popups lie over the page that a step back closes. */
export const isCovered = (state: PageState) => Object.keys(state).some((key) => key !== 'place');

/**
 * Goes back some entries, one at a time, and resolves once the last one is shown. From a page that
 * was opened by its address, with nothing below it, the way back leads home.
 */
export function goBack(steps = 1): Promise<void> {
	return enqueue(async () => {
		for (let left = steps; left > 0; left--) {
			if (history.length === 1 || !(await stepBack())) return goto('/home', { replace: true });
			// iOS drops a step that follows too closely on another.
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
	// A copy, since the history takes plain data and callers hand over reactive records.
	const plain: PageState = JSON.parse(JSON.stringify(state));
	// A step in the page outlasts a reload, or the one back from it would show nothing. Popups rarely do.
	const persistState = keepsPopups || !isCovered(plain);
	return goto(location.href, { shallow: true, replace, state: plain, persistState });
}

/** False when there was no entry to go to. */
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
	// The router publishes the entry's state some turns after the browser has moved.
	const end = Date.now() + POP_TIMEOUT_MS;
	while (page.state === before && Date.now() < end) await sleep(4);
	return true;
}
