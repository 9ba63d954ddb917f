/** Converts the HTML of posts between editor, service and screen, with videos, mentions and spoilers. */
import { parseUrl } from '#lib/core/helpers.ts';
import { parseHtml, postSanitizeOptions, shownPostRules, type HtmlRules } from '#lib/core/html.ts';
import type { Thread } from '#lib/core/records.ts';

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

/** `playerAddress` with YouTube's JavaScript API enabled, so that the page can control the video. */
function answeringPlayer(video: string | null | undefined): string | undefined {
	const url = parseUrl(playerAddress(video) ?? '');
	url?.searchParams.set('enablejsapi', '1');
	return url?.href;
}

/** Placeholder in the stored HTML for each video. The videos' URLs are stored as attachments. */
const MARK = { tag: 'section', className: 'ql-video', text: 'url' };

/**
 * Returns sanitising rules that replace the placeholders by video players. Images aren't part of the
 * text; they are displayed below it.
 */
function placeVideos(
	{ attachments = [] }: Partial<Pick<Thread, 'attachments'>>,
	addressOf: typeof playerAddress
): HtmlRules {
	const videos = attachments
		.flatMap(({ video }) => (video ? [video] : []))
		.slice(0, MAX_POST_MEDIA);
	return {
		...shownPostRules,
		change: (element) => {
			if (element.localName !== MARK.tag || element.textContent !== MARK.text) return;
			const src = addressOf(videos.shift());
			if (!src) return element.remove();
			const player = element.ownerDocument.createElement('iframe');
			player.setAttribute('src', src);
			player.setAttribute('loading', 'lazy');
			player.setAttribute('allowfullscreen', '');
			element.replaceWith(player);
		}
	};
}

export const viewSanitizeOptions = ({ msgToView }: { msgToView: Partial<Thread> }) =>
	placeVideos(msgToView, answeringPlayer);
export const editSanitizeOptions = ({ msgToEdit }: { msgToEdit: Partial<Thread> }): HtmlRules => ({
	...placeVideos(msgToEdit, playerAddress),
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
