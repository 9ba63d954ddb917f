import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import type { ApiResult, Failure, Success } from '../api/request.ts';
import { openPopup } from '../history/history.ts';
import { showMissing, showNotice } from '../notice.ts';
import type { Toast } from '../records.ts';
import { logged } from '../stores.ts';
import { showToast } from '../toast.ts';

/** Buttons hand on the second tap of a double tap up to this long after the first. */
const DOUBLE_TAP_MS = 600;

export interface Action<T> {
	save: () => Promise<ApiResult<T>>;
	/** Shows the outcome at once; what it returns takes it back. */
	show?: () => () => void;
	/** A second tap on the same control would undo it, so that a double tap counts once. */
	toggles?: boolean;
	/** It is more than a second tap on what runs under its key, and is done after that. */
	waits?: boolean;
	/** What to say of a refusal, in short or on a card; nothing for the general words. */
	explain?: (failure: Failure) => string | Toast | undefined;
}

const running = new SvelteMap<string, Promise<unknown>>();
let lastTap = { key: '', time: -DOUBLE_TAP_MS };

/** For the button that shows it. */
export const isRunning = (key: string) => running.has(key);

/**
 * Tells whether a tap ends a double tap, and so would undo what the first one did. `key` names a control
 * that stays where it is: what takes another one's place hears no second tap, and has steps of its own.
 */
export function isSecondTap(key: string): boolean {
	const last = lastTap;
	lastTap = { key, time: performance.now() };
	return key === last.key && lastTap.time - last.time < DOUBLE_TAP_MS;
}

/**
 * Does what a tap asks for and gives the service's answer, or nothing when it wasn't done. Guests are
 * asked to sign in, taps during the same action are ignored, and a failure is told to the user.
 * `key` says what is done to what: "follow luna-storta".
 */
export async function act<T>(key: string, action: Action<T>): Promise<Success<T> | undefined> {
	if (get(logged) && action.toggles && isSecondTap(key)) return undefined;
	while (running.has(key)) {
		if (!action.waits) return undefined;
		await running.get(key);
	}
	const done = attempt(action);
	running.set(key, done);
	try {
		return await done;
	} finally {
		running.delete(key);
	}
}

/** `act` for a form, which sees to its taps itself: one may be sent while another is on its way. */
export async function attempt<T>({
	save,
	show,
	explain
}: Omit<Action<T>, 'toggles' | 'waits'>): Promise<Success<T> | undefined> {
	if (!get(logged)) {
		void openPopup('showPopupLogin');
		return undefined;
	}
	const takeBack = show?.();
	const answer = await save();
	if (!answer.error) return answer;
	takeBack?.();
	const reason = explain?.(answer);
	if (typeof reason === 'object') showToast(reason);
	else if (reason) showNotice(reason);
	else showMissing(answer);
	return undefined;
}
