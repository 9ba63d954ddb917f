import { beforeNavigate } from '$app/navigation';
import { tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { followGrowth } from '#lib/core/history/scroll-place.ts';

/** The message at the upper edge of a list, and how far below that edge it begins. */
interface MessagePlace {
	id: string;
	top: number;
}

/** What a popup with messages shows. */
export interface Talk {
	/** Where it was left for another page. */
	place?: MessagePlace;
	/** The message that somebody was led to. */
	wantedId?: string;
}

const topOf = (element: Element) => element.getBoundingClientRect().top;

function placeIn(list: Element): MessagePlace | undefined {
	const edge = topOf(list);
	const isShown = (element: Element) => element.getBoundingClientRect().bottom > edge;
	// Only the groups near the screen are laid out.
	const group = [...list.querySelectorAll('[data-messages]')].find(isShown);
	const message = [...(group?.children ?? [])].find((element) => element.id && isShown(element));
	return message && { id: message.id, top: topOf(message) - edge };
}

/**
 * Leads whoever comes back from another page to the message that they were at: heights above it are
 * estimated, so that the same distance from the top would be another place. For the list that scrolls.
 */
export function keepMessagePlace(talk: Talk): Attachment {
	if (talk.place) talk.wantedId = undefined;
	let list: Element | undefined;
	beforeNavigate(({ shallow }) => {
		if (list && !shallow) talk.place = placeIn(list);
	});

	return (element) => {
		list = element;
		const { place } = talk;
		talk.place = undefined;
		// The popup first moves to its own place in the page, which takes its content to the top.
		if (place) void tick().then(() => returnTo(element, place));
		return () => (list = undefined);
	};
}

function returnTo(list: Element, { id, top }: MessagePlace): void {
	followGrowth(list, () => {
		const message = list.querySelector(`#${CSS.escape(id)}`);
		if (message) list.scrollTop += topOf(message) - topOf(list) - top;
		return false;
	});
}
