/** Helpers for arrays of chosen values, which contain no duplicates and keep the order of the taps. */
import type { Attachment } from 'svelte/attachments';
import type { IconName } from '../media/icons.ts';

export interface ChoiceOption {
	name?: string;
	/** Used by some lists instead of `name`. */
	text?: string;
	value: unknown;
	icon?: IconName;
}

export const nameOf = (option: ChoiceOption) => option.name ?? option.text ?? '';

const idOf = (value: unknown) => (value as { _id?: unknown } | null | undefined)?._id;

/** Compares records by `_id`, because Svelte's `$state` wraps objects in proxies. */
function same(a: unknown, b: unknown): boolean {
	return a === b || (idOf(a) !== undefined && idOf(a) === idOf(b));
}

export function isChosen(chosen: unknown[] | undefined, value: unknown): boolean {
	return chosen?.some((other) => same(other, value)) ?? false;
}

export function choose(chosen: unknown[] | undefined, value: unknown, on: boolean): unknown[] {
	const others = chosen ?? [];
	if (!on) return others.filter((other) => !same(other, value));
	return isChosen(others, value) ? others : [...others, value];
}

/** Keeps scrolling in a list from dragging the sheet that contains the list. */
export const stopScrollPropagation: Attachment = (element) => {
	const stop = (event: Event) => event.stopPropagation();
	element.addEventListener('touchmove', stop, { passive: true });
	element.addEventListener('scroll', stop);
};
