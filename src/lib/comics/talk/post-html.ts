/** Converts the HTML of posts between editor, service and screen, with videos, mentions and spoilers. */
import { get } from 'svelte/store';
import { parseUrl } from '#lib/core/helpers.ts';
import { parseHtml, postSanitizeOptions, shownPostRules, type HtmlRules } from '#lib/core/html.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Thread } from '#lib/core/records.ts';
import { ICON_GLYPHS } from '#lib/kit/media/icons.ts';
import { getPlatform } from '#lib/platform/device.ts';

/** Maximum number of videos and pictures in a post. */
export const MAX_POST_MEDIA = 2;

const VIDEO_HOSTS = ['www.youtube.com', 'www.youtube-nocookie.com'];

/** Returns the URL of an embeddable YouTube video, or undefined for any other URL. */
export function playerAddress(video: string | null | undefined): string | undefined {
	const url = parseUrl(video ?? '');
	return url?.protocol === 'https:' && VIDEO_HOSTS.includes(url.hostname) ? url.href : undefined;
}

export const isSpoiler = ({ text = '' }: Partial<Pick<Thread, 'text'>>) =>
	text.includes('ql-spoiler');

/** Removes the spoiler cover from a post's HTML and keeps its content. */
export function withoutSpoiler(html = ''): string {
	const { body } = parseHtml(html);
	for (const cover of body.querySelectorAll('.ql-spoiler')) cover.replaceWith(...cover.childNodes);
	return body.innerHTML;
}

function createPlayer(address: string): HTMLElement {
	const player = document.createElement('iframe');
	player.setAttribute('src', address);
	player.setAttribute('loading', 'lazy');
	player.setAttribute('allowfullscreen', '');
	return player;
}

function createVideoLink(address: string): HTMLElement {
	const link = document.createElement('a');
	link.className = 'video-link';
	// The URL of the player itself only works within other pages.
	link.href = address.replace(/.*\/embed\/([\w-]+).*/, 'https://www.youtube.com/watch?v=$1');
	link.target = '_blank';
	link.rel = 'noopener noreferrer';
	const icon = document.createElement('span');
	icon.className = 'icon icon-filled';
	icon.setAttribute('aria-hidden', 'true');
	icon.textContent = ICON_GLYPHS.play_arrow;
	link.append(icon, get(t)('ctx.discussion.watch_video'));
	return link;
}

/**
 * Creates the element that displays a video: YouTube's player, or on iPhones a link. The player rejects
 * pages without a `Referer` header, which WebKit doesn't send for `capacitor://localhost`.
 */
export function createVideo(address: string): HTMLElement {
	if (getPlatform() === 'ios') return createVideoLink(address);
	const url = new URL(address);
	// Enables the JavaScript API, through which the app detects players that can't be loaded.
	url.searchParams.set('enablejsapi', '1');
	return createPlayer(url.href);
}

/** Placeholder in the stored HTML for each video. The videos' URLs are stored as attachments. */
const MARK = { tag: 'section', className: 'ql-video', text: 'url' };

/**
 * Returns sanitising rules that replace the placeholders by videos. Images aren't part of the text; they
 * are displayed below it.
 */
function placeVideos(
	{ attachments = [] }: Partial<Pick<Thread, 'attachments'>>,
	create: (address: string) => HTMLElement
): HtmlRules {
	const videos = attachments
		.flatMap(({ video }) => (video ? [video] : []))
		.slice(0, MAX_POST_MEDIA);
	return {
		...shownPostRules,
		change: (element) => {
			if (element.localName !== MARK.tag || element.textContent !== MARK.text) return;
			const address = playerAddress(videos.shift());
			if (address) element.replaceWith(create(address));
			else element.remove();
		}
	};
}

export const viewSanitizeOptions = ({ msgToView }: { msgToView: Partial<Thread> }) =>
	placeVideos(msgToView, createVideo);
export const editSanitizeOptions = ({ msgToEdit }: { msgToEdit: Partial<Thread> }): HtmlRules => ({
	...placeVideos(msgToEdit, createPlayer),
	attributes: postSanitizeOptions.attributes,
	wholeLinks: true
});

const isBlankLine = (line: Element | null) => line?.localName === 'p' && !line.textContent.trim();

/** Splits the editor's HTML into text with placeholders, video URLs and mentioned usernames. */
export function takeVideos(html: string): { html: string; videos: string[]; mentions: string[] } {
	const { body } = parseHtml(html);
	const videos = [...body.querySelectorAll('iframe')].flatMap((player) => {
		const mark = player.ownerDocument.createElement(MARK.tag);
		mark.className = MARK.className;
		mark.textContent = MARK.text;
		const video = playerAddress(player.getAttribute('src'));
		if (video) player.replaceWith(mark);
		return video ? [video] : [];
	});
	// Profile URLs end with "/@username".
	const mentions = [...body.querySelectorAll('a.mention[href]')].map((link) =>
		link.getAttribute('href')!.split('/').at(-1)!.slice(1)
	);
	while (isBlankLine(body.lastElementChild)) body.lastElementChild!.remove();
	return { html: body.innerHTML, videos, mentions };
}

/** Converts HTML to plain text with line breaks. */
export function plainText(html: string): string {
	const { body } = parseHtml(html);
	for (const end of body.querySelectorAll('p, div, section, h1, h2, h3, li, br')) end.after('\n');
	return body.textContent.trim();
}

/** Converts plain text to HTML with a paragraph per line. */
export function markupOf(text: string): string {
	const { body } = parseHtml('');
	for (const line of text.split('\n')) {
		const paragraph = body.ownerDocument.createElement('p');
		paragraph.textContent = line;
		body.append(paragraph);
	}
	return text.trim() ? body.innerHTML : '';
}
