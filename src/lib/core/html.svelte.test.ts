/*
 * Compares the output of `sanitizeHtml` with expected strings: the markup that each set of rules
 * keeps, how links are rewritten for display, and how excessive HTML shrinks to lines. Cases
 * without rules use the default ones.
 */
import { expect, test } from 'vitest';
import {
	postSanitizeOptions,
	sanitizeHtml,
	shownPostRules,
	simpleSanitizeOptions,
	type HtmlRules
} from './html.ts';

test.each([
	['<b class="fixed inset-0" style="x" onclick="y">a</b>', '<b>a</b>'],
	['<script>x</script><img src=x onerror=y>a', 'a'],
	['<a href="javascript:x">a</a>', '<a target="_blank" rel="noopener noreferrer">a</a>'],
	[
		'<a href="https://vorlan.it@x.example">vorlan.it</a>',
		'<a href="https://x.example/" target="_blank" rel="noopener noreferrer">https://x.example/</a>'
	],
	['<p>a<br>b</p>', '<p>a b</p>', simpleSanitizeOptions],
	[undefined, '']
])('sanitises %s', (html, expected, rules?: HtmlRules) =>
	expect(sanitizeHtml(html, rules)).toBe(expected)
);

test.each([
	['https://vorlan.example/profile/@ondina', '/profile/@ondina'],
	['https://vorlan.example/library/playlist/1', '/library/playlist/1'],
	['https://vorlan.example/serie/luna?ref=x', '/serie/luna'],
	['https://vorlan.example/serie/luna?reviewId=1', '/serie/luna?reviewId=1']
])('keeps %s when storing, and links into the app when displaying', (address, path) => {
	const text = `<a href="${address}">a</a>`;
	// `wholeLinks` makes the hook skip `rewriteLink`, so neither the address nor `target` changes.
	expect(sanitizeHtml(text, postSanitizeOptions)).toBe(text);
	expect(sanitizeHtml(text, shownPostRules)).toBe(`<a href="${path}">a</a>`);
});

// "vorlan.it.example" isn't a suffix of the link's host and is the only word, so the address
// replaces it. "Dott.ssa" also has the form of a host name, but beside a second word it would need
// a common ending such as ".com", so the text stays.
test.each([
	['Vorlan.it', 'Vorlan.it'],
	['vorlan.it/serie/l…', 'vorlan.it/serie/l…'],
	['il nostro sito', 'il nostro sito'],
	['@ada.rossi', '@ada.rossi'],
	['ada.rossi@vorlan.it', 'ada.rossi@vorlan.it'],
	['vorlan.it.example', 'https://www.vorlan.it/'],
	['→ <b>HTTPS://</b>x.example/a', 'https://www.vorlan.it/'],
	['Vai su https://x.example', 'https://www.vorlan.it/'],
	['x.com: accedi', 'https://www.vorlan.it/'],
	['Accedi→x.com', 'https://www.vorlan.it/'],
	['Dott.ssa Rossi', 'Dott.ssa Rossi'],
	['D.Lgs. 206/2005', 'D.Lgs. 206/2005']
])('displays the link text “%s” as “%s”', (text, shown) =>
	expect(sanitizeHtml(`<a href="https://www.vorlan.it">${text}</a>`)).toContain(`>${shown}</a>`)
);

// The first case has 50 open levels, more than the 40 allowed. The second has 2030 characters,
// which allow about 686 elements, but each of its 500 paragraphs reopens nine tags.
test.each([
	['nested too deeply', `${'<div><i>'.repeat(25)}<p>a<b>b</b></p>\n<p>a<br>a`, 'ab<br>a<br>a'],
	[
		'multiplied by unclosed tags',
		`<p>${'<b><i><u>'.repeat(3)}${'<p>a'.repeat(500)}`,
		Array(500).fill('a').join('<br>')
	]
])('reduces HTML %s to its lines', (_, html, lines) => expect(sanitizeHtml(html)).toBe(lines));
