/** A list of chosen values, used as a set: in the order of the taps, none twice. */
import type { Attachment } from 'svelte/attachments';

export interface ChoiceOption {
	/** The text shown. */
	name?: string;
	/** The same, as some lists call it. */
	text?: string;
	value: unknown;
	icon?: string;
}

export const nameOf = (option: ChoiceOption) => option.name ?? option.text ?? '';

const idOf = (value: unknown) => (value as { _id?: unknown } | null | undefined)?._id;

/** Records are told apart by their `_id`: a list in reactive state hands out wrapped ones. */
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

/** Scrolling inside a list must not drag the sheet that holds it. */
export const keepScroll: Attachment = (element) => {
	const stop = (event: Event) => event.stopPropagation();
	element.addEventListener('touchmove', stop, { passive: true });
	element.addEventListener('scroll', stop);
};
