import { beforeNavigate } from '$app/navigation';
import { onDestroy, tick } from 'svelte';
import type { Attachment } from 'svelte/attachments';
import { screensVersion } from '#lib/core/history/remount-screens.ts';
import { scrollWhileGrowing } from '#lib/core/history/scroll-position.ts';

/** First visible message, and its distance from the top of the list. */
interface MessagePosition {
	id: string;
	top: number;
}

/** State of a popup with messages. */
export interface Talk {
	/** Scroll position when the user has left for another page or popup. */
	position?: MessagePosition;
	/** ID of the message to scroll to. */
	targetId?: string;
}

const topOf = (element: Element) => element.getBoundingClientRect().top;

function positionIn(list: Element): MessagePosition | undefined {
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
export function restoreMessageScroll(talk: Talk): Attachment {
	if (talk.position) talk.targetId = undefined;
	let list: Element | undefined;
	const savePosition = () => {
		if (list) talk.position = positionIn(list);
	};
	beforeNavigate(savePosition);
	onDestroy(screensVersion.subscribe(savePosition));

	return (element) => {
		list = element;
		const { position } = talk;
		talk.position = undefined;
		// Waits until the popup has been moved within the DOM, which resets its scroll position.
		if (position) void tick().then(() => returnTo(element, position));
		return () => (list = undefined);
	};
}

function returnTo(list: Element, { id, top }: MessagePosition): void {
	scrollWhileGrowing(list, () => {
		const message = list.querySelector(`#${CSS.escape(id)}`);
		if (!message) return false;
		// The estimated height of a skipped group may be too small to contain the message.
		message.parentElement!.style.contentVisibility = 'visible';
		list.scrollTop += topOf(message) - topOf(list) - top;
		return false;
	});
}
