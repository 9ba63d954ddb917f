import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import type { ApiResult, Failure, Success } from '../api/request.ts';
import { openPopup } from '../history/history.ts';
import { showMissing, showNotice } from '../notice.ts';
import type { Toast } from '../records.ts';
import { logged } from '../stores.ts';
import { showToast } from '../toast.ts';

/** Two taps within this time count as a double tap. */
const DOUBLE_TAP_MS = 600;

export interface Action<T> {
	save: () => Promise<ApiResult<T>>;
	/** Optimistic update. Returns the function that reverts it. */
	show?: () => () => void;
	/** For on/off controls: the second tap of a double tap is ignored, because it would undo the first. */
	toggles?: boolean;
	/** Runs after a pending action with the same key instead of being ignored. */
	waits?: boolean;
	/** Runs during a pending action with the same key, to show its result at once. `save` queues the requests. */
	overlaps?: boolean;
	/** Returns a specific error message or toast; undefined for the generic message. */
	explain?: (failure: Failure) => string | Toast | undefined;
}

const running = new SvelteMap<string, Promise<unknown>>();
let lastTap = { key: '', time: -DOUBLE_TAP_MS };

/** Whether an action is pending, for the loading state of its button. */
export const isRunning = (key: string) => running.has(key);

/**
 * Whether this tap is the second of a double tap on the same control. `key` must identify a control that
 * stays in place; a control that replaces another one needs a key of its own.
 */
export function isSecondTap(key: string): boolean {
	const time = performance.now();
	const isSecond = key === lastTap.key && time - lastTap.time < DOUBLE_TAP_MS;
	// Stores only the first tap's time, so that a deliberate tap soon after a double tap counts.
	if (!isSecond) lastTap = { key, time };
	return isSecond;
}

/**
 * Runs the action of a tap. Returns the response, or undefined if it failed or didn't run. Guests are
 * asked to sign in, further taps are ignored while it is pending, and errors are shown. `key` identifies
 * the action and its object: "follow luna-storta".
 */
export async function runAction<T>(
	key: string,
	action: Action<T>
): Promise<Success<T> | undefined> {
	if (get(logged) && action.toggles && isSecondTap(key)) return undefined;
	while (running.has(key) && !action.overlaps) {
		if (!action.waits) return undefined;
		await running.get(key);
	}
	const done = runFormAction(action);
	running.set(key, done);
	try {
		return await done;
	} finally {
		if (running.get(key) === done) running.delete(key);
	}
}

/** Like `runAction`, without ignoring further taps. For forms, which disable their buttons themselves. */
export async function runFormAction<T>({
	save,
	show,
	explain
}: Omit<Action<T>, 'toggles' | 'waits' | 'overlaps'>): Promise<Success<T> | undefined> {
	if (!get(logged)) {
		void openPopup('showPopupLogin');
		return undefined;
	}
	const rollback = show?.();
	const answer = await save();
	if (!answer.error) return answer;
	rollback?.();
	const reason = explain?.(answer);
	if (typeof reason === 'object') showToast(reason);
	else if (reason) showNotice(reason);
	else showMissing(answer);
	return undefined;
}
