import { withArticle } from './articles.ts';

export type Parameters = Record<string, string | number | boolean | null | undefined>;

const INNERMOST = /\{\{((?:\\.|[^{}\\])*)\}\}/;

/**
 * Replaces `{{name}}` by the parameter, and `{{name; 1:volume; default:volumi}}` by the option that
 * matches the parameter. Options can contain placeholders. Italian articles are adapted to numbers and
 * dates.
 */
export function fillPlaceholders(
	text: string,
	parameters: Parameters = {},
	escape = false
): string {
	// Parameters are replaced by private-use characters first, so that a value containing "{{…}}" isn't
	// interpreted.
	const values: string[] = [];
	const keep = (value: string) => `\uE000${values.push(value) - 1}\uE001`;
	const restore = (part: string) =>
		part.replace(/(?:\b(il|al|dal|del) )?\uE000(\d+)\uE001/gi, (_, article, index) => {
			const value = values[Number(index)]!;
			return article ? withArticle(article, value) : value;
		});

	let filled = text;
	for (let match = INNERMOST.exec(filled); match; match = INNERMOST.exec(filled)) {
		const [name = '', ...choices] = split(match[1]!, ';').map((part) => part.trim());
		const value = parameters[name];
		const given = value === undefined || value === null ? undefined : String(value);
		const result =
			choices.length === 0
				? keep(escape ? escapeHtml(given ?? '') : (given ?? ''))
				: choose(given, choices);
		filled = filled.slice(0, match.index) + result + filled.slice(match.index + match[0].length);
	}
	return restore(filled.replace(/\\([:;{}])/g, '$1'));
}

function choose(value: string | undefined, choices: string[]): string {
	let fallback = '';
	for (const choice of choices) {
		const [key = '', ...rest] = split(choice, ':');
		const text = rest.join(':').trim();
		const name = key.trim().toLowerCase();
		if (value !== undefined && name === value.toLowerCase()) return text;
		if (name === 'default') fallback = text;
	}
	return fallback;
}

/** Splits at separators that aren't escaped with a backslash. */
function split(text: string, separator: ';' | ':'): string[] {
	return text.split(separator === ';' ? /(?<!\\);/ : /(?<!\\):/);
}

function escapeHtml(text: string): string {
	return text
		.replaceAll('&', '&amp;')
		.replaceAll('<', '&lt;')
		.replaceAll('>', '&gt;')
		.replaceAll('"', '&quot;')
		.replaceAll("'", '&#39;');
}
