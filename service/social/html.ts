import { fail } from '../http.ts';

const longest = 20_000;
const tags = new Set('b i em u s ol ul li strong a p br h1 h2 h3 section span img div'.split(' '));
const tag = /<(\/?)([a-z][a-z0-9]*)((?:\s+[\w-]+(?:\s*=\s*(?:"[^"]*"|'[^']*'))?)*)\s*\/?>/gi;
const attribute = /([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

const escape = (text: string) => text.replaceAll('<', '&lt;').replaceAll('>', '&gt;');

function safeAttributes(source: string): string {
	return [...source.matchAll(attribute)]
		.map(([, name = '', double, single]) => [name.toLowerCase(), double ?? single ?? ''] as const)
		.filter(([name, value]) => name === 'class' || (name === 'href' && /^(https?:|\/)/.test(value)))
		.map(([name, value]) => ` ${name}="${escape(value).replaceAll('"', '&quot;')}"`)
		.join('');
}

/**
 * Sanitizes the HTML of a user: allowed tags are rebuilt with safe attributes, other markup is escaped.
 */
export function cleanHtml(source: unknown): string {
	if (typeof source !== 'string' || source.length > longest) fail(400, 'BAD_REQUEST.TEXT');
	let clean = '';
	let end = 0;
	for (const match of source.matchAll(tag)) {
		const [whole, closing, name = '', attributes = ''] = match;
		clean += escape(source.slice(end, match.index));
		end = match.index + whole.length;
		const known = name.toLowerCase();
		if (tags.has(known))
			clean += `<${closing}${known}${closing ? '' : safeAttributes(attributes)}>`;
	}
	return (clean + escape(source.slice(end))).trim();
}

/** Validates a title, which the app displays as plain text. */
export function cleanTitle(source: unknown): string {
	if (typeof source !== 'string' || source.length > 300) fail(400, 'BAD_REQUEST.TITLE');
	return source.trim();
}

export function isBlank(html: string): boolean {
	return !/<img|ql-video/.test(html) && !html.replace(/<[^>]*>|&nbsp;|\s/g, '');
}
