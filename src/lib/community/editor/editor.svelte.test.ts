import { Capacitor } from '@capacitor/core';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';
import { viewSanitizeOptions } from '#lib/comics/talk/post-html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { sanitizeHtml } from '#lib/core/html.ts';
import { findEmojis } from './emojis.ts';
import { linkedMarkupOf } from './links.ts';
import { RichText } from './rich-text.ts';
import RichTextEditor, { type EditorHandle } from './RichTextEditor.svelte';

const PROFILE = 'https://vorlan.example/profile/@';
const LUCIA = `<a class="mention" href="${PROFILE}lucia">@lucia</a>`;

let content: EditorContent;
const options = {
	review: false,
	maxLength: 0,
	onChange: (next: EditorContent) => (content = next),
	onLook: () => {},
	onQuery: () => {},
	onQueryKey: () => false,
	onPictures: vi.fn(),
	onCut: vi.fn()
};

function open(html: string, more: Partial<typeof options> = {}) {
	const mount = document.createElement('div');
	mount.style.whiteSpace = 'pre-wrap';
	document.body.replaceChildren(mount);
	const editor = new RichText(mount, html, { ...options, ...more });
	editor.focus();
	return { editor, mount };
}

function paste(mount: HTMLElement, data: Record<string, string>) {
	const clipboardData = new DataTransfer();
	for (const [type, value] of Object.entries(data)) clipboardData.setData(type, value);
	mount.dispatchEvent(
		new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
	);
}

beforeEach(() => (content = { html: '', text: '' }));

test('keeps text typed before the editor was loaded', async () => {
	let shown: EditorContent = { html: '', text: '' };
	const screen = await render(RichTextEditor, {
		get content() {
			return shown;
		},
		set content(next) {
			shown = next;
		}
	});
	const field = screen.getByRole('textbox');
	const element = field.element();
	element.textContent = 'www.x.example';
	element.dispatchEvent(new InputEvent('input', { bubbles: true }));
	expect(element.classList.contains('ProseMirror')).toBe(false);
	const link = '<a href="https://www.x.example/">www.x.example</a>';
	expect(shown.html).toBe(`<p>${link}</p>`);
	await userEvent.click(field);
	await expect.poll(() => element.classList.contains('ProseMirror')).toBe(true);
	await userEvent.keyboard(' è qui');
	await expect.poll(() => shown.html).toBe(`<p>${link} è qui</p>`);
});

test('keeps the selection when the editor is loaded', async () => {
	const shown = { html: '<p>Ciao a tutti</p>', text: 'Ciao a tutti' };
	const screen = await render(RichTextEditor, { content: shown });
	const field = screen.getByRole('textbox').element() as HTMLElement;
	field.focus();
	getSelection()!.setBaseAndExtent(field.firstChild!, 5, field.firstChild!, 7);
	expect(field.classList.contains('ProseMirror')).toBe(false);
	await expect.poll(() => field.classList.contains('ProseMirror')).toBe(true);
	expect(getSelection()!.toString()).toBe('a ');
});

test('the cursor starts at the end, also before the editor is loaded', async () => {
	let editor: EditorHandle | undefined;
	const screen = await render(RichTextEditor, {
		content: { html: '<p>Ciao</p>', text: 'Ciao' },
		get editor() {
			return editor;
		},
		set editor(next) {
			editor = next;
		}
	});
	editor!.focus();
	await userEvent.keyboard('!');
	await expect.element(screen.getByRole('textbox')).toHaveTextContent('Ciao!');
});

test.each([
	['<p>a  b</p><p></p><p><strong>c</strong></p>'],
	['<ul><li><p>a</p></li></ul>'],
	[`<p>Ciao ${LUCIA}, vieni?</p>`],
	['<p><a href="https://x.example/a">qui</a></p>'],
	['<p><a href="https://x.example/a%20b">https://x.example/a b</a></p>'],
	['<p><a href="https://x.example/profile/@lucia">Lucia</a></p>'],
	[`<p><a href="${PROFILE}lucia">${PROFILE}lucia</a></p>`],
	['<iframe src="https://www.youtube.com/embed/1" allowfullscreen=""></iframe><p>a</p>']
])('keeps %s unchanged', (html) => {
	const { editor } = open(html);
	expect(editor.content.html).toBe(html);
});

test('on iPhones, videos are links, also while their post is edited', () => {
	const platform = vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios');
	const video = 'https://www.youtube-nocookie.com/embed/a-1?start=5';
	const link = 'href="https://www.youtube.com/watch?v=a-1" target="_blank"';
	const post = { text: '<section>url</section>', attachments: [{ video }] };
	const shown = sanitizeHtml(post.text, viewSanitizeOptions({ msgToView: post }));
	const { editor, mount } = open(`<iframe src="${video}"></iframe>`);
	for (const html of [shown, mount.innerHTML]) {
		expect(html).toContain(link);
		expect(html).not.toContain('<iframe');
	}
	expect(editor.content.html).toContain(`<iframe src="${video}"`);
	platform.mockRestore();
});

test.each([
	['<p>a<br>b</p>', '<p>a</p><p>b</p>'],
	['a<br>b<br><br>c', '<p>a</p><p>b</p><p></p><p>c</p>'],
	['<div>a</div><div><br></div><div>b<br>\n c</div>', '<p>a</p><p></p><p>b</p><p>c</p>'],
	[
		'<pre>a\n\n  b</pre><blockquote>c<br>d</blockquote>',
		'<p>a</p><p></p><p>  b</p><p>c</p><p>d</p>'
	],
	['<p>a</p><br class="Apple-interchange-newline">', '<p>a</p>'],
	[
		'<table><tr><td><p>a</p><table><tr><td>b</td></tr></table>c</td><td>d</td></tr></table>',
		'<p>a</p><p>b</p><p>c</p><p>d</p>'
	],
	['<div style="white-space: pre-wrap">a\nb</div><p>c\nd</p>', '<p>a</p><p>b</p><p>c d</p>'],
	[
		'<b style="font-weight:normal"><p>a <span style="font-weight:700">b</span></p></b>',
		'<p>a <strong>b</strong></p>'
	],
	['<b onclick="x">a</b><script>x</script><img src="x" onerror="x">', '<p><strong>a</strong></p>'],
	['<iframe src="https://evil.example"></iframe><form>a</form>', '<p>a</p>'],
	['<a href="javascript:x">a</a>', '<p>a</p>'],
	[`<a href="${location.origin}/profile/@lucia">@lucia</a>`, `<p>${LUCIA}</p>`],
	[
		`<a href="${location.origin}/profile/@lucia">${PROFILE}lucia</a>`,
		`<p><a href="${PROFILE}lucia">${PROFILE}lucia</a></p>`
	]
])('cleans up pasted HTML: %s', (html, expected) => {
	const { mount } = open('');
	paste(mount, { 'text/html': html, 'text/plain': 'x' });
	expect(content.html).toBe(expected);
});

test('a copied mention is pasted into the line', () => {
	const { editor, mount } = open('<p>Ciao , vieni?</p>');
	editor.select(5);
	paste(mount, { 'text/html': LUCIA.replace('<a', '<a data-pm-slice="0 0 []"') });
	expect(content.html).toBe(`<p>Ciao ${LUCIA}, vieni?</p>`);
});

test.each([
	['vedi www.x.example.', 'vedi <a href="https://www.x.example/">www.x.example</a>.'],
	['(https://x.example/a?b=c)', '(<a href="https://x.example/a?b=c">https://x.example/a?b=c</a>)'],
	[
		'(https://x.example/Luna_(serie)).',
		'(<a href="https://x.example/Luna_(serie)">https://x.example/Luna_(serie)</a>).'
	],
	['www. niente', 'www. niente']
])('converts typed URLs to links: %s', (text, expected) => {
	const { mount } = open('');
	paste(mount, { 'text/plain': text });
	expect(content.html).toBe(`<p>${expected}</p>`);
	expect(linkedMarkupOf(text)).toBe(content.html);
});

test('the link of a typed address follows its text', async () => {
	open('<p><a href="https://x.example/a">https://x.example/a</a></p>');
	await userEvent.keyboard('b');
	expect(content.html).toBe('<p><a href="https://x.example/ab">https://x.example/ab</a></p>');
});

test('only removes new text beyond the limit', async () => {
	const { editor, mount } = open('<p>uno tre</p>', { maxLength: 12 });
	editor.select(4);
	paste(mount, { 'text/plain': 'due e un quarto ' });
	expect(content.text).toBe('uno due etre');
	await userEvent.keyboard('x');
	expect(editor.content.text).toBe('uno due etre');
	expect(options.onCut).toHaveBeenCalledTimes(1);
});

test('Backspace on phones deletes a whole mention', () => {
	const { editor, mount } = open(`<p>Ciao ${LUCIA}</p>`);
	const event = { inputType: 'deleteContentBackward', cancelable: true, bubbles: true };
	mount.dispatchEvent(new InputEvent('beforeinput', event));
	expect(editor.content.text).toBe('Ciao ');
});

test('only accepts pictures without text', () => {
	const onPictures = vi.fn();
	const { mount } = open('', { onPictures });
	const drop = (text: string) => {
		const clipboardData = new DataTransfer();
		clipboardData.items.add(new File(['x'], 'a.png', { type: 'image/png' }));
		if (text) clipboardData.setData('text/plain', text);
		mount.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }));
	};
	drop('Tabella');
	expect(onPictures).not.toHaveBeenCalled();
	drop('');
	expect(onPictures).toHaveBeenCalledTimes(1);
});

test('replaces a typed name by its emoji', () => {
	const { editor, mount } = open('');
	paste(mount, { 'text/plain': 'Bello :cuo' });
	editor.insertEmoji('❤️');
	editor.insertEmoji('🎉');
	expect(content.text).toBe('Bello ❤️🎉');
	expect(findEmojis('cuore rosso', 1)).toEqual([{ emoji: '❤️', name: 'cuore rosso' }]);
});
