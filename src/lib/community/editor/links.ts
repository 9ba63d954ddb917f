import type { Node } from 'prosemirror-model';
import type { EditorState } from 'prosemirror-state';

import { markupOf } from '#lib/comics/talk/post-html.ts';
import { parseUrl } from '#lib/core/helpers.ts';
import { parseHtml } from '#lib/core/html.ts';

const ADDRESS = /(?:https?:\/\/|tel:|www\.(?=[^\s.]))[^\s\ufffc]+/gi;
/**
 * Punctuation after a URL. A closing bracket belongs to the URL if it contains the opening one, as in
 * "…/Luna_(serie)".
 */
const PUNCTUATION = /(?:[.,;:!?'"»”]|(?<!\([^()]*)\))+$/;

const urlOf = (address: string) =>
	parseUrl(address.toLowerCase().startsWith('www.') ? `https://${address}` : address);

/** Returns the typed URLs of a text with their positions. */
const findAddresses = (text: string) =>
	[...text.matchAll(ADDRESS)].map(({ 0: match, index }) => ({
		address: match.replace(PUNCTUATION, ''),
		index
	}));

/** Whether `addLinks` would convert the whole text to this link. */
export const isTypedAddress = (text: string, { href }: URL): boolean =>
	findAddresses(text)[0]?.address === text && urlOf(text)?.href === href;

/**
 * Returns the document with typed URLs converted to links. The displayed document isn't changed, because
 * phone keyboards lose the current word if the DOM changes.
 */
export function addLinks({ doc, schema, tr: linked }: EditorState): Node {
	const { link } = schema.marks;
	if (!link) return doc;
	doc.descendants((block, position) => {
		if (!block.isTextblock) return true;
		const text = block.textBetween(0, block.content.size, undefined, '\ufffc');
		for (const { address, index } of findAddresses(text)) {
			const from = position + 1 + index;
			const to = from + address.length;
			const url = urlOf(address);
			if (url && !doc.rangeHasMark(from, to, link)) {
				linked.addMark(from, to, link.create({ href: url.href }));
			}
		}
		return false;
	});
	return linked.doc;
}

/** Like `markupOf`, with typed URLs converted to links. Works without the editor's code. */
export function linkedMarkupOf(text: string): string {
	const { body } = parseHtml(markupOf(text));
	for (const { firstChild: line } of body.children) {
		if (!(line instanceof Text)) continue;
		// Starts with the last URL, so that the positions of the others don't change.
		for (const { address, index } of findAddresses(line.data).reverse()) {
			const url = urlOf(address);
			if (!url) continue;
			const link = body.ownerDocument.createElement('a');
			link.setAttribute('href', url.href);
			link.textContent = address;
			const rest = line.splitText(index);
			rest.deleteData(0, address.length);
			rest.before(link);
		}
	}
	return body.innerHTML;
}
