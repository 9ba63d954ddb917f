/** Detects layout errors such as cut-off or overlapping text, with large fonts and on small screens. */
import type { Page } from 'playwright/test';

/** `text` is the root font size in percent, which corresponds to the phone's font setting. */
const SIZES = [
	{ name: 'twice the text', width: 390, height: 844, text: 200 },
	{ name: 'a small phone', width: 320, height: 640, text: 150 },
	{ name: 'a phone on its side', width: 844, height: 390, text: 100 }
];

/** Checks the open page or popup in all sizes. */
export async function lookAt(page: Page): Promise<string[]> {
	const usual = page.viewportSize()!;
	const found: string[] = [];
	// Disables transitions, because sizes would be measured during the animation, and `content-visibility`,
	// because skipped content has no real size.
	const still = await page.addStyleTag({
		content: '* { transition: none !important; content-visibility: visible !important; }'
	});
	for (const { name, width, height, text } of SIZES) {
		await page.setViewportSize({ width, height });
		await page.evaluate(async (text) => {
			document.documentElement.style.fontSize = `${text}%`;
			// Waits for resize observers.
			for (let frame = 0; frame < 6; frame++) await new Promise(requestAnimationFrame);
		}, text);
		found.push(...(await page.evaluate(complaints)).map((complaint) => `${name}: ${complaint}`));
	}
	await still.evaluate((style) => (style as Element).remove());
	await page.setViewportSize(usual);
	await page.evaluate(() => (document.documentElement.style.fontSize = ''));
	return found;
}

/** Runs in the browser. */
function complaints(): string[] {
	/** Minimum number of visible characters in titles, names and input fields. */
	const LETTERS = 12;
	const CONTROL = 'button, a[href], input, select, textarea, [role=button], [role=slider]';
	const found = new Set<string>();
	const open = '.popup-layer:not([inert]), #app [aria-modal=true]';
	const root = [...document.querySelectorAll(open)].at(-1) ?? document.body;

	interface Box {
		left: number;
		right: number;
		top: number;
		bottom: number;
	}

	const shown = (element: Element) =>
		!element.closest('[inert]') &&
		element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
	const nameOf = (element: Element) => {
		const text = (element as HTMLElement).innerText || element.ariaLabel || element.tagName;
		return `"${text.replace(/\s+/g, ' ').trim().slice(0, 40)}"`;
	};
	const placeOf = (element: Element) => {
		const classes = [element, element.parentElement!].map(({ tagName, classList }) =>
			[tagName.toLowerCase(), ...[...classList].slice(0, 4)].join('.')
		);
		return `(${classes.reverse().join(' > ')})`;
	};
	const complain = (what: string, element: Element) =>
		found.add(`${what} ${nameOf(element)} ${placeOf(element)}`);

	function* ancestorsOf(element: Element) {
		for (let at = element.parentElement; at && at !== document.body; at = at.parentElement)
			yield at;
	}
	const styleOf = (element: Element) => getComputedStyle(element);
	const scrolls = (overflow: string) => overflow === 'auto' || overflow === 'scroll';
	/**
	 * Whether horizontal scrolling is intended: true for rows, but not for elements that also scroll
	 * vertically.
	 */
	const isRow = (element: Element) =>
		scrolls(styleOf(element).overflowX) && element.scrollHeight <= element.clientHeight + 1;

	/** Returns the ancestor that cuts off the element in every scroll position. */
	function cutBy(element: Element, { left, right, top, bottom }: Box): Element | undefined {
		let [across, down] = [true, true];
		for (const ancestor of [element, ...ancestorsOf(element)]) {
			const { overflowX, overflowY, position } = styleOf(ancestor);
			const box = ancestor.getBoundingClientRect();
			if (ancestor !== element || element.matches(':not(input, textarea)')) {
				if (isRow(ancestor)) across = false;
				if (scrolls(overflowY)) down = false;
				if (across && overflowX !== 'visible' && (left < box.left - 2 || right > box.right + 2))
					return ancestor;
				if (down && overflowY !== 'visible' && (top < box.top - 3 || bottom > box.bottom + 3))
					return ancestor;
			}
			if (position === 'fixed') break;
		}
		const isOutside =
			(across && (left < -2 || right > innerWidth + 2)) || (down && bottom > innerHeight + 3);
		return isOutside ? document.body : undefined;
	}

	/** Elements without any visible area may be hidden on purpose, like the logo in a narrow header. */
	function isSeenIn(element: Element, { left, right, top, bottom }: Box) {
		const box =
			element === document.body
				? new DOMRect(0, 0, innerWidth, innerHeight)
				: element.getBoundingClientRect();
		return left < box.right && right > box.left && top < box.bottom && bottom > box.top;
	}

	// Buttons, links and inputs must be completely visible.
	for (const control of root.querySelectorAll(CONTROL)) {
		const box = control.getBoundingClientRect();
		if (!shown(control) || box.width < 3 || box.height < 3) continue;
		if (cutBy(control, box)) complain('cut or outside', control);
		if (
			!control.matches(
				'input:not([type]), input[type=text], input[type=search], input[type=email], input[type=password], textarea'
			)
		)
			continue;
		const field = control as HTMLInputElement;
		// Inputs for a single digit.
		if (field.inputMode === 'numeric') continue;
		const { paddingLeft, paddingRight, fontSize } = styleOf(field);
		const room = field.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
		if (room < LETTERS * 0.5 * parseFloat(fontSize))
			complain(`room for ${Math.floor(room / 0.5 / parseFloat(fontSize))} letters in`, field);
	}

	// Texts must neither be cut off nor overlap.
	const lines: {
		text: Text;
		element: Element;
		box: Box;
		layer: Element;
		control: Element | null;
	}[] = [];
	const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
	const range = document.createRange();
	while (walker.nextNode()) {
		const text = walker.currentNode as Text;
		const element = text.parentElement!;
		if (!text.data.trim() || !shown(element)) continue;
		const own = element.getBoundingClientRect();
		if (own.width < 3 || own.height < 3) continue;
		const style = styleOf(element);
		const isIcon = style.fontFamily.includes('Icons');
		// Decorative text, such as a rank behind its cover or a large icon in a corner.
		if (Number(style.zIndex) < 0 || (isIcon && style.position === 'absolute')) continue;
		range.selectNodeContents(text);
		const rects = [...range.getClientRects()].filter(({ width }) => width > 0);
		if (rects.length === 0) continue;

		const clamp = [element, ...ancestorsOf(element)].slice(0, 4).find((one) => {
			const { textOverflow, webkitLineClamp } = styleOf(one);
			return textOverflow === 'ellipsis' || webkitLineClamp !== 'none';
		});
		if (!isIcon && clamp) {
			const rows = Number(styleOf(clamp).webkitLineClamp) || 1;
			// Maximum width of each line of text, by its top position: a truncated line has a second, shorter
			// rectangle.
			const widths = new Map<number, number>();
			for (const { top, width } of rects)
				widths.set(Math.round(top), Math.max(width, widths.get(Math.round(top)) ?? 0));
			const wide =
				[...widths.values()].reduce((sum, width) => sum + width) / text.data.trim().length;
			const isCut =
				clamp.scrollWidth > clamp.clientWidth + 1 || clamp.scrollHeight > clamp.clientHeight + 3;
			if (isCut && (clamp.clientWidth * rows) / wide < LETTERS)
				complain('hardly a letter of', clamp);
		}

		const layer = [element, ...ancestorsOf(element)].find((one) => {
			const { position, overflowX, overflowY } = styleOf(one);
			return (
				position === 'fixed' || position === 'sticky' || scrolls(overflowX) || scrolls(overflowY)
			);
		});
		// Text after an ellipsis still has rectangles, outside the element.
		const end = clamp
			? clamp.getBoundingClientRect().right - parseFloat(styleOf(clamp).paddingRight)
			: Infinity;
		const isWhole = ({ left, top, width }: DOMRect) =>
			rects.some((one) => one.left === left && one.top === top && one.width < width);
		for (const rect of rects) {
			// Ignores the invisible part of a truncated line.
			if (isWhole(rect)) continue;
			const { left, right, top, bottom, height } = rect;
			// Shrinks the box to the visible glyphs, because line boxes may touch each other.
			const box = {
				left: left + 1,
				right: Math.min(right, end) - 1,
				top: top + height * 0.25,
				bottom: bottom - height * 0.25
			};
			const cut = cutBy(element, box);
			if (cut && !clamp && isSeenIn(cut, box)) complain('cut text', element);
			if (!cut)
				lines.push({ text, element, box, layer: layer ?? root, control: element.closest(CONTROL) });
			if (isIcon) continue;
			const shape = [element, ...ancestorsOf(element)].slice(0, 3).find((one) => {
				const { backgroundColor, borderTopWidth, backgroundImage } = styleOf(one);
				return (
					!/, 0\)$/.test(backgroundColor) ||
					parseFloat(borderTopWidth) > 0 ||
					backgroundImage !== 'none'
				);
			});
			const around = shape?.getBoundingClientRect();
			if (
				around &&
				!clamp &&
				(box.left < around.left - 1 ||
					box.right > around.right + 1 ||
					box.top < around.top ||
					box.bottom > around.bottom)
			)
				complain('leaves its shape', element);
		}

		if (isIcon || style.hyphens === 'auto' || rects.length < 2 || text.data.includes('://'))
			continue;
		for (const { index, 0: word } of text.data.matchAll(
			/(?<![\p{L}@._])\p{L}{2,16}(?![\p{L}@_]|\.\p{L})/gu
		)) {
			range.setStart(text, index);
			range.setEnd(text, index + word.length);
			const tops = [...range.getClientRects()].map(({ top }) => Math.round(top));
			if (new Set(tops).size > 1) complain(`"${word}" is broken in`, element);
		}
	}
	/** Whether the text is a badge in or next to an icon. */
	const isMark = (figure: Element, icon: Element) =>
		styleOf(icon).fontFamily.includes('Icons') &&
		/^\s*[\d+]{1,4}\s*$/.test(figure.textContent) &&
		!!icon.parentElement?.contains(figure);
	lines.sort((one, other) => one.box.top - other.box.top);
	lines.forEach((upper, index) => {
		for (const lower of lines.slice(index + 1)) {
			if (lower.box.top >= upper.box.bottom - 1) break;
			if (lower.text === upper.text || lower.layer !== upper.layer) continue;
			if (isMark(upper.element, lower.element) || isMark(lower.element, upper.element)) continue;
			const across =
				Math.min(upper.box.right, lower.box.right) - Math.max(upper.box.left, lower.box.left);
			if (across > 2) complain(`${nameOf(upper.element)} lies on`, lower.element);
		}
	});

	/** Whether both elements are in the normal flow, so that an overlap can't be intended. */
	const isInFlow = (element: Element, beside: Element) =>
		[element, ...ancestorsOf(element)].every(
			(one) => one.contains(beside) || /static|relative/.test(styleOf(one).position)
		);
	for (const picture of root.querySelectorAll('button img, a img, label img')) {
		if (!shown(picture)) continue;
		const { left, right, top, bottom } = picture.getBoundingClientRect();
		const row = picture.closest('button, a, label')!;
		for (const { element, box } of lines) {
			const across = Math.min(right, box.right) - Math.max(left, box.left);
			const down = Math.min(bottom, box.bottom) - Math.max(top, box.top);
			if (!row.contains(element) || across < 3 || down < 3) continue;
			if (isInFlow(picture, element) && isInFlow(element, picture))
				complain('a picture lies on', element);
		}
	}

	// Every control must be reachable by scrolling and not be covered by another element.
	for (const control of root.querySelectorAll<HTMLElement>(CONTROL)) {
		if (!shown(control) || control.matches(':disabled')) continue;
		if (styleOf(control).pointerEvents === 'none') continue;
		const scrolled = [...ancestorsOf(control)].map(
			(one) => [one, one.scrollLeft, one.scrollTop] as const
		);
		control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
		const { left, top, width, height } = control.getBoundingClientRect();
		const parts = [0.5, 0.05, 0.2, 0.8, 0.95];
		const isReached = parts.some((across) =>
			parts.some((down) => {
				const at = document.elementFromPoint(left + width * across, top + height * down);
				return control.contains(at) || (control as HTMLInputElement).labels?.[0]?.contains(at);
			})
		);
		if (width > 2 && height > 2 && !isReached) complain('covered', control);
		for (const [one, x, y] of scrolled)
			if (one.scrollLeft !== x || one.scrollTop !== y)
				one.scrollTo({ left: x, top: y, behavior: 'instant' });
	}
	return [...found];
}
