/**
 * Converts line breaks to paragraphs, because stored texts can't contain line breaks. ProseMirror's
 * parser would drop them, so they are parsed as characters.
 */
import { Fragment, type Node } from 'prosemirror-model';

const LINE_BREAK = '\u2028';

/** Replaces line breaks by characters, for `splitLines`, and each table by its cells' content. */
export function markLineBreaks({ body }: Document): HTMLElement {
	// In reverse order, so that nested tables are replaced before the cells that contain them.
	for (const table of [...body.querySelectorAll('table')].reverse()) {
		const cells = [...table.querySelectorAll('caption, td, th')].map((cell) => {
			const block = body.ownerDocument.createElement('div');
			block.append(...cell.childNodes);
			return block;
		});
		table.replaceWith(...cells);
	}
	// Browsers add this line break if the copied selection ends after a paragraph.
	body.querySelector('br.Apple-interchange-newline')?.remove();
	const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
	while (texts.nextNode()) {
		const text = texts.currentNode as Text;
		const box = text.parentElement!.closest<HTMLElement>('pre, [style*="white-space"]');
		const isKept = /^pre/.test(box?.style.whiteSpace || box?.localName || '');
		if (isKept) text.data = text.data.replaceAll('\n', LINE_BREAK);
		// Browsers don't display the indentation of the source code after a line break.
		else if (text.previousSibling?.nodeName === 'BR')
			text.data = text.data.replace(/^[ \t\r\n]+/, '');
	}
	for (const br of body.querySelectorAll('br')) br.replaceWith(LINE_BREAK);
	return body;
}

/** Splits paragraphs and headings at their line breaks. Like in browsers, a break at the end adds no line. */
export function splitLines(content: Fragment): Fragment {
	const blocks: Node[] = [];
	content.forEach((block) => {
		if (!block.isTextblock) return blocks.push(block.copy(splitLines(block.content)));
		// Mentions count as one character, so that the text's indices are positions in the block.
		const text = block.textBetween(0, block.content.size, '', ' ');
		let start = 0;
		for (const line of text.replace(/\u2028$/, '').split(LINE_BREAK)) {
			blocks.push(block.cut(start, start + line.length));
			start += line.length + 1;
		}
	});
	return Fragment.from(blocks);
}
