import { beforeNavigate } from '$app/navigation';
import { onDestroy, tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { screensVersion } from '#lib/core/history/remount-screens.ts';
import { scrollWhileGrowing } from '#lib/core/history/scroll-place.ts';

/** First visible message, and its distance from the top of the list. */
interface MessagePlace {
	id: string;
	top: number;
}

/** State of a popup with messages. */
export interface Talk {
	/** Scroll position when the user has left for another page or popup. */
	place?: MessagePlace;
	/** ID of the message to scroll to. */
	wantedId?: string;
}

const topOf = (element: Element) => element.getBoundingClientRect().top;

function placeIn(list: Element): MessagePlace | undefined {
	const edge = topOf(list);
	const isShown = (element: Element) => element.getBoundingClientRect().bottom > edge;
	// Only groups near the viewport have a layout, so the group is searched first.
	const group = [...list.querySelectorAll('[data-messages]')].find(isShown);
	const message = [...(group?.children ?? [])].find((element) => element.id && isShown(element));
	return message && { id: message.id, top: topOf(message) - edge };
}

/**
 * Restores the scroll position after Back and after a sign-in. It is saved relative to a message, because
 * the heights of skipped messages are only estimates. Attach it to the scroll container.
 */
export function keepMessagePlace(talk: Talk): Attachment {
	if (talk.place) talk.wantedId = undefined;
	let list: Element | undefined;
	const savePlace = () => {
		if (list) talk.place = placeIn(list);
	};
	beforeNavigate(savePlace);
	onDestroy(screensVersion.subscribe(savePlace));

	return (element) => {
		list = element;
		const { place } = talk;
		talk.place = undefined;
		// Waits until the popup has been moved within the DOM, which resets its scroll position.
		if (place) void tick().then(() => returnTo(element, place));
		return () => (list = undefined);
	};
}

function returnTo(list: Element, { id, top }: MessagePlace): void {
	scrollWhileGrowing(list, () => {
		const message = list.querySelector(`#${CSS.escape(id)}`);
		if (!message) return false;
		// The estimated height of a skipped group may be too small to contain the message.
		message.parentElement!.style.contentVisibility = 'visible';
		list.scrollTop += topOf(message) - topOf(list) - top;
		return false;
	});
}
