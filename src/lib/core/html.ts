/** Sanitises HTML from the service, other users and the clipboard. */
import createDOMPurify from 'dompurify';
import { PUBLIC_WEB_HOST } from './config.ts';
import { parseUrl } from './helpers.ts';
import { placeInSerie } from './routes.ts';

export interface HtmlRules {
	/** Allowed tags. Others are replaced by their content. */
	tags: readonly string[];
	/**
	 * Allowed attributes by tag, "*" for all tags. Styles are always removed, because they could cover the
	 * screen.
	 */
	attributes?: Readonly<Record<string, readonly string[]>>;
	/** Keeps links unchanged, for text that is stored or edited instead of displayed. */
	wholeLinks?: true;
	/** Called for each remaining element in document order. It may replace the element. */
	change?: (element: Element) => void;
}

const EMPHASIS = ['b', 'strong', 'i', 'em', 'u'];
const BLOCKS = ['p', 'div', 'section', 'span'];
const LISTS = ['ul', 'ol', 'li'];
const HEADINGS = ['h1', 'h2', 'h3'];

/** Allowed markup by kind of text. */
const RULES = {
	/** Texts written by the company: descriptions, FAQ answers, notices. */
	service: {
		tags: [...EMPHASIS, ...LISTS, 's', 'br', 'p', 'span', 'a'],
		attributes: { a: ['href'] }
	},
	/** Quotes, which are displayed in a single line. */
	simple: {
		tags: [...EMPHASIS, ...BLOCKS, ...HEADINGS, 'br'],
		change: (element) => element.localName === 'br' && element.replaceWith(' ')
	},
	/** Reviews. Other clients may store line breaks. */
	review: { tags: [...EMPHASIS, ...BLOCKS, ...HEADINGS, 'br'] },
	/** HTML allowed in stored posts. CSS classes mark spoilers, videos and mentions. */
	post: {
		tags: [...EMPHASIS, ...BLOCKS, ...LISTS, 'a'],
		attributes: { '*': ['class'], a: ['href'] },
		wholeLinks: true
	},
	/**
	 * HTML allowed in displayed posts. CSS classes are removed, because they could imitate parts of the
	 * app.
	 */
	shownPost: {
		tags: [...EMPHASIS, ...BLOCKS, ...LISTS, 'br', 'a'],
		attributes: { a: ['href'] }
	}
} satisfies Record<string, HtmlRules>;

export const {
	simple: simpleSanitizeOptions,
	review: reviewHtmlRules,
	post: postSanitizeOptions,
	shownPost: shownPostRules
} = RULES;

/** Classes that are allowed in stored posts. */
const STORED_CLASS = /^(ql-(spoiler|video)|mention)$/;
/** Pages that are safe to open from a post, because opening them has no side effects (unlike /logout). */
const SHOWING_PAGES =
	/^\/(calendar|catalog|collections|community|(library\/)?playlist|profile|search|serie)(\/|$)/;

/** Maximum length of HTML in characters. Deeply nested tags would otherwise block the app for minutes. */
const LONGEST = 30_000;
/** Maximum number of characters in the editor, which leaves room for the markup. */
export const LONGEST_WRITTEN = LONGEST / 3;

let rules: HtmlRules = RULES.service;

const purify = createDOMPurify(window);
purify.addHook('uponSanitizeAttribute', ({ tagName }, attribute) => {
	const { '*': everywhere = [], [tagName.toLowerCase()]: own = [] } = rules.attributes ?? {};
	attribute.keepAttr = [...everywhere, ...own].includes(attribute.attrName);
	if (attribute.attrName !== 'class') return;
	const classes = attribute.attrValue.split(/\s+/).filter((name) => STORED_CLASS.test(name));
	attribute.attrValue = classes.join(' ');
	attribute.keepAttr &&= classes.length > 0;
});
purify.addHook('afterSanitizeAttributes', (element) => {
	if (element.tagName === 'A' && !rules.wholeLinks) rewriteLink(element as HTMLAnchorElement);
});

/** Finds the host name in words such as "www.vorlan.it/serie", but not in user names and e-mail addresses. */
const NAMED_HOST =
	/^(?![^/@]*@)[^\p{L}\d]*(?:www\.)?((?:[\p{L}\d][\p{L}\d-]*\.)+\p{L}{2,})(?!\p{L}|\.?\d)/iu;
/** Distinguishes URLs and common host names from abbreviations such as "Dott.ssa". */
const CERTAIN_HOST = /\/\/|www\.|\.(?:com|eu|info|it|net|org)(?![\p{L}\d])/iu;

/** Whether the text of a link names another site than the one that the link opens. */
function isMisleading({ textContent }: Element, { hostname }: URL): boolean {
	const isOneWord = !/\s/.test(textContent.trim());
	return textContent.split(/[^\p{L}\d./@_-]+|(?=www\.)/iu).some((word) => {
		const [, named] = NAMED_HOST.exec(word) ?? [];
		const host = named && parseUrl(`https://${named}`)?.hostname;
		if (!host || `.${hostname}`.endsWith(`.${host}`)) return false;
		return isOneWord || CERTAIN_HOST.test(word) || PUBLIC_WEB_HOST.endsWith(host);
	});
}

/**
 * Makes links to the app's web site open in the app, and all others in the browser. Misleading texts are
 * replaced by the URL.
 */
function rewriteLink(link: HTMLAnchorElement): void {
	const written = link.getAttribute('href');
	// Parsed without a base URL, so that a malformed absolute URL doesn't become a page of the app.
	const address = written ? parseUrl(written) : undefined;
	// A user name can imitate a host name, as in "https://vorlan.it@x.example".
	if (address) address.username = address.password = '';
	if (address && isMisleading(link, address)) link.textContent = address.href;
	const path = address?.pathname.replace(/^\/+/, '/') ?? '';
	if (address?.hostname === PUBLIC_WEB_HOST && SHOWING_PAGES.test(path)) {
		link.setAttribute('href', path + placeInSerie(address));
		return;
	}
	if (address) link.setAttribute('href', address.href);
	else link.removeAttribute('href');
	link.setAttribute('target', '_blank');
	link.setAttribute('rel', 'noopener noreferrer');
}

export function sanitizeHtml(
	html: string | null | undefined,
	options: HtmlRules = RULES.service
): string {
	rules = options;
	const clean = purify.sanitize(parseHtml(html?.slice(0, LONGEST) ?? '').body, {
		ALLOWED_TAGS: [...options.tags],
		ALLOWED_ATTR: ['href', 'class'],
		ALLOWED_URI_REGEXP: /^(https?|tel):/i,
		ALLOW_DATA_ATTR: false,
		ALLOW_ARIA_ATTR: false
	});
	if (!options.change) return clean;
	const { body } = parseHtml(clean);
	for (const element of body.querySelectorAll('*')) options.change(element);
	return body.innerHTML;
}

/** Matches comments and tags within a line or word. */
const INLINE_TAG = /^<(?:!|\/?(?:a|b|code|em|font|i|img|mark|s|small|span|strong|su[bp]|u)\b)/i;

/** Replaces tags by line breaks. Form feeds mark them until adjacent ones are merged. */
const linesOf = (html: string) =>
	html
		.replace(/<[^>]*>/g, (tag) => (INLINE_TAG.test(tag) ? '' : '\f'))
		.trim()
		.replace(/\s+/g, (space) => (space.includes('\f') ? '<br>' : ' '));

/** Matches HTML with more than 40 levels of tags. */
const TOO_DEEP = `body${' > *'.repeat(41)}`;

/**
 * Parses HTML into an inert document, in which scripts don't run and images don't load.
 *
 * Browsers open unclosed `<b>`, `<i>`… again in each following paragraph, so that a short text could
 * become millions of elements. It is therefore parsed in parts, and HTML with too many levels, or with
 * more elements than it has room for tags, is reduced to its lines of text.
 */
export function parseHtml(html: string): Document {
	const page = document.implementation.createHTMLDocument();
	page.open();
	// Each part is followed by a look at all elements, so long pasted texts need larger parts.
	const size = Math.max(1000, Math.ceil(html.length / 30));
	for (let start = 0; start < html.length; start += size) {
		page.write(html.slice(start, start + size));
		if (page.querySelector(TOO_DEEP) || page.all.length > 10 + html.length / 3)
			return parseHtml(linesOf(html));
	}
	page.close();
	return page;
}
