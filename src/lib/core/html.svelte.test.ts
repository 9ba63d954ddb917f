import { expect, test } from 'vitest';
import { sanitizeHtml } from './html.ts';

test.each([
	['<b class="fixed inset-0" style="x" onclick="y">a</b>', '<b>a</b>'],
	['<script>x</script><img src=x onerror=y>a', 'a'],
	['<a href="javascript:x">a</a>', '<a target="_blank" rel="noopener noreferrer">a</a>'],
	[undefined, '']
])('markup %s', (html, expected) => expect(sanitizeHtml(html)).toBe(expected));
