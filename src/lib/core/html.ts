/** Foreign markup, reduced to what may be shown of it. */
import createDOMPurify from 'dompurify';
import { PUBLIC_WEB_HOST } from './config.ts';
import { parseUrl } from './helpers.ts';
import { placeInSerie } from './routes.ts';

export interface HtmlRules {
	/** Other tags go, and leave their text. */
	tags: readonly string[];
	/** By tag; "*" is every one. Styles never come along: they could cover or move the app. */
	attributes?: Readonly<Record<string, readonly string[]>>;
	/** Leaves links as they were written: the text isn't shown, but stored or changed. */
	wholeLinks?: true;
	/** Gets the elements that are left, in their order, and may put others in their place. */
	change?: (element: Element) => void;
}

const EMPHASIS = ['b', 'strong', 'i', 'em', 'u'];
const BLOCKS = ['p', 'div', 'section', 'span'];
const LISTS = ['ul', 'ol', 'li'];

/** What each kind of text may hold. */
const RULES = {
	/** The service's own words: descriptions, answers, notices. */
	service: {
		tags: [...EMPHASIS, ...LISTS, 's', 'br', 'p', 'span', 'a'],
		attributes: { a: ['href'] }
	},
	/** Reviews, quotes, and what an editor starts with. */
	simple: { tags: [...EMPHASIS, ...BLOCKS, 'h1', 'h2', 'h3'] },
	/** A post as it is stored. Its classes tell spoilers and the places of videos. */
	post: {
		tags: [...EMPHASIS, ...BLOCKS, ...LISTS, 'a'],
		attributes: { '*': ['class'], a: ['href'] },
		wholeLinks: true
	},
	/** The same on the screen, where a class of the app could draw a false one. */
	shownPost: {
		tags: [...EMPHASIS, ...BLOCKS, ...LISTS, 'br', 'a'],
		attributes: { a: ['href'] }
	}
} satisfies Record<string, HtmlRules>;

export const {
	simple: simpleSanitizeOptions,
	post: postSanitizeOptions,
	shownPost: shownPostRules
} = RULES;
export { simpleSanitizeOptions as reviewHtmlRules };

/** The only ones that a stored text may bring. */
const STORED_CLASS = /^(ql-(spoiler|video)|mention)$/;
/** Pages that only show something: a link to another one, such as the sign-out, would act. */
const SHOWING_PAGES =
	/^\/(calendar|catalog|collections|community|(library\/)?playlist|profile|search|serie)(\/|$)/;

/** Nobody writes longer texts, and tags in tags without end would keep the app busy for minutes. */
const LONGEST = 30_000;
/** The most characters that an editor takes: their markup counts too. */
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
	if (element.tagName === 'A' && !rules.wholeLinks) direct(element as HTMLAnchorElement);
});

/** A link to the app's own site opens in the app, any other one outside. */
function direct(link: HTMLAnchorElement): void {
	const written = link.getAttribute('href');
	// Read without a base: what only looks like a whole address would lead to a page of the app.
	const address = written ? parseUrl(written) : undefined;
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
	const clean = purify.sanitize(html?.slice(0, LONGEST) ?? '', {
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

/** Markup as a document of its own, in which nothing runs or loads. */
export const parseHtml = (html: string) => new DOMParser().parseFromString(html, 'text/html');
