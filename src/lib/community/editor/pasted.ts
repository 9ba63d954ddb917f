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
	for (const br of [...body.querySelectorAll('br')]) {
		const block = br.closest('p, h1, h2, h3, li, div, body')!;
		const rest = body.ownerDocument.createRange();
		rest.setStartAfter(br);
		rest.setEnd(block, block.childNodes.length);
		const isLast = rest.toString() === '' && !br.nextElementSibling;
		if (!isLast) {
			const line = body.ownerDocument.createElement(block === body ? 'p' : block.localName);
			line.append(rest.extractContents());
			if (block === body) block.append(line);
			else block.after(line);
		}
		br.remove();
	}
	return body;
}
