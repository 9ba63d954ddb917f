/** The texts of posts: where their videos stand, whom they name, and how they are shown. */
import { parseUrl } from '#lib/core/helpers.ts';
import { parseHtml, postSanitizeOptions, shownPostRules, type HtmlRules } from '#lib/core/html.ts';
import type { Thread } from '#lib/core/records.ts';

/** Videos and pictures of one post together. */
export const MAX_POST_MEDIA = 2;

const VIDEO_HOSTS = ['www.youtube.com', 'www.youtube-nocookie.com'];

/** A video's player, or nothing for an address that isn't one. */
export function playerAddress(video: string | null | undefined): string | undefined {
	const url = parseUrl(video ?? '');
	return url?.protocol === 'https:' && VIDEO_HOSTS.includes(url.hostname) ? url.href : undefined;
}

export const isSpoiler = ({ text = '' }: Partial<Pick<Thread, 'text'>>) =>
	text.includes('ql-spoiler');

/** The text of a message, out of what hides it. */
export function withoutSpoiler(html = ''): string {
	const { body } = parseHtml(html);
	for (const cover of body.querySelectorAll('.ql-spoiler')) cover.replaceWith(...cover.childNodes);
	return body.innerHTML;
}

/** The same for one that answers the page it stands on. */
function answeringPlayer(video: string | null | undefined): string | undefined {
	const url = parseUrl(playerAddress(video) ?? '');
	url?.searchParams.set('enablejsapi', '1');
	return url?.href;
}

/** What stands in a stored text for each video; the videos themselves travel beside it. */
const MARK = { tag: 'section', className: 'ql-video', text: 'url' };

/**
 * For one reading of a post: its videos play where their marks are. Pictures have no place in the
 * text, and are shown below it.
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

/** Takes apart what an editor holds: the text with marks for its videos, these, and who is named. */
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
	// A profile's address ends with "@" and the name.
	const mentions = [...body.querySelectorAll('a[href]')].map((link) =>
		link.getAttribute('href')!.split('/').at(-1)!.slice(1)
	);
	while (isBlankLine(body.lastElementChild)) body.lastElementChild!.remove();
	return { html: body.innerHTML, videos, mentions };
}

/** What can be read of a text, line by line, without its markup. */
export function plainText(html: string): string {
	const { body } = parseHtml(html);
	for (const end of body.querySelectorAll('p, div, section, h1, h2, h3, li, br')) end.after('\n');
	return body.textContent.trim();
}

/** A plain text as markup: each line is a paragraph. */
export function markupOf(text: string): string {
	const { body } = parseHtml('');
	for (const line of text.split('\n')) {
		const paragraph = body.ownerDocument.createElement('p');
		paragraph.textContent = line;
		body.append(paragraph);
	}
	return text.trim() ? body.innerHTML : '';
}
