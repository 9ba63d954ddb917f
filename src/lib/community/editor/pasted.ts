/** Converts line breaks to paragraphs, because stored texts can't contain line breaks. */
export function splitLines({ body }: Document): HTMLElement {
	for (const table of body.querySelectorAll('table')) {
		const cells = [...table.querySelectorAll('td, th')].map((cell) => {
			const block = body.ownerDocument.createElement('p');
			block.append(...cell.childNodes);
			return block;
		});
		table.replaceWith(...cells);
	}
	markKeptBreaks(body);
	const breaks = [...body.querySelectorAll('br')].filter((br) => {
		const isLast = !br.nextElementSibling && restOf(br).toString() === '';
		if (isLast) br.remove();
		return !isLast;
	});
	let nextLine: Element | null = null;
	// In reverse order, because otherwise each step would move all following lines, which takes minutes for
	// long texts.
	for (const br of breaks.reverse()) {
		const block = blockOf(br);
		const line = body.ownerDocument.createElement(block === body ? 'p' : block.localName);
		line.append(restOf(br, block === body ? nextLine : null).extractContents());
		if (block === body) {
			body.insertBefore(line, nextLine);
			nextLine = line;
		} else block.after(line);
		br.remove();
	}
	return body;
}

const blockOf = (br: Element) => br.closest('p, h1, h2, h3, li, div, body')!;

/** Returns the content of the block between a line break and `end`. */
function restOf(br: Element, end: Element | null = null): Range {
	const rest = br.ownerDocument.createRange();
	rest.selectNodeContents(blockOf(br));
	if (end) rest.setEndBefore(end);
	rest.setStartAfter(br);
	return rest;
}

/** Inserts a `<br>` for each line break that `<pre>` or `white-space: pre-wrap` displays. */
function markKeptBreaks(body: HTMLElement): void {
	const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
	while (texts.nextNode()) {
		const text = texts.currentNode as Text;
		const end = text.data.indexOf('\n');
		const box = text.parentElement!.closest<HTMLElement>('pre, [style*="white-space"]');
		if (end < 0 || !/^pre/.test(box?.style.whiteSpace || box?.localName || '')) continue;
		const rest = text.splitText(end);
		rest.deleteData(0, 1);
		rest.before(body.ownerDocument.createElement('br'));
	}
}
