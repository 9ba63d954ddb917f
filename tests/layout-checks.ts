/** Runs in the browser: checks the topmost popup, or else the page. `layout.ts` calls `findErrors`. */

/** Minimum number of visible characters in titles, names and input fields. */
const LETTERS = 12;
const CONTROL = 'button, a[href], input, select, textarea, [role=button], [role=slider]';
const TEXT_FIELD =
	'input:not([type]), input[type=text], input[type=search], input[type=email], input[type=password], textarea';

interface Box {
	left: number;
	right: number;
	top: number;
	bottom: number;
}

/** Visible line of a text, or part of one. */
interface Line {
	text: Text;
	element: Element;
	box: Box;
	/** Nearest ancestor that moves independently of the page, such as a toolbar. */
	layer: Element;
}

const open = '.popup-layer:not([inert]), #app [aria-modal=true]';
const root = [...document.querySelectorAll(open)].at(-1) ?? document.body;
const errors = new Set<string>();

export function findErrors(): string[] {
	checkVisibility();
	const lines = findTexts().flatMap(checkText);
	checkOverlaps(lines);
	checkPictures(lines);
	checkReachability();
	return [...errors];
}

function report(error: string, element: Element) {
	const classes = [element.parentElement!, element].map(({ tagName, classList }) =>
		[tagName.toLowerCase(), ...[...classList].slice(0, 4)].join('.')
	);
	errors.add(`${error} ${nameOf(element)} (${classes.join(' > ')})`);
}

function nameOf(element: Element) {
	const text = (element as HTMLElement).innerText || element.ariaLabel || element.tagName;
	return `"${text.replace(/\s+/g, ' ').trim().slice(0, 40)}"`;
}

const isShown = (element: Element) =>
	!element.closest('[inert]') &&
	element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
const styleOf = (element: Element) => getComputedStyle(element);
const isIcon = (element: Element) => styleOf(element).fontFamily.includes('Icons');
const scrolls = (overflow: string) => overflow === 'auto' || overflow === 'scroll';

/** Returns the element and its ancestors up to the body, which isn't included. */
function pathOf(element: Element): Element[] {
	const path = [element];
	for (let at = element.parentElement; at && at !== document.body; at = at.parentElement)
		path.push(at);
	return path;
}

const overlap = (one: Box, other: Box) => ({
	width: Math.min(one.right, other.right) - Math.max(one.left, other.left),
	height: Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top)
});

/**
 * Whether horizontal scrolling is intended: true for rows, but not for elements that also scroll
 * vertically.
 */
const isRow = (element: Element) =>
	scrolls(styleOf(element).overflowX) && element.scrollHeight <= element.clientHeight + 1;

/** Returns the ancestor that cuts off the element in every scroll position. */
function cutBy(element: Element, { left, right, top, bottom }: Box): Element | undefined {
	let [across, down] = [true, true];
	for (const ancestor of pathOf(element)) {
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
function isSeenIn(element: Element, box: Box) {
	const screen = new DOMRect(0, 0, innerWidth, innerHeight);
	const { width, height } = overlap(
		element === document.body ? screen : element.getBoundingClientRect(),
		box
	);
	return width > 0 && height > 0;
}

/** Buttons, links and inputs must be completely visible. */
function checkVisibility() {
	for (const control of root.querySelectorAll(CONTROL)) {
		const box = control.getBoundingClientRect();
		if (!isShown(control) || box.width < 3 || box.height < 3) continue;
		if (cutBy(control, box)) report('cut or outside', control);
		// Numeric fields may contain a single digit.
		if (!control.matches(TEXT_FIELD) || (control as HTMLInputElement).inputMode === 'numeric')
			continue;
		const { paddingLeft, paddingRight, fontSize } = styleOf(control);
		const room = control.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
		const letters = Math.floor(room / (0.5 * parseFloat(fontSize)));
		if (letters < LETTERS) report(`room for ${letters} letters in`, control);
	}
}

function findTexts(): Text[] {
	const texts: Text[] = [];
	const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
	while (walker.nextNode()) {
		const text = walker.currentNode as Text;
		const element = text.parentElement!;
		if (!text.data.trim() || !isShown(element)) continue;
		const { width, height } = element.getBoundingClientRect();
		if (width < 3 || height < 3) continue;
		const { zIndex, position } = styleOf(element);
		// Decorative text, such as a rank behind its cover or a large icon in a corner.
		if (Number(zIndex) < 0 || (isIcon(element) && position === 'absolute')) continue;
		texts.push(text);
	}
	return texts;
}

function rectsOf(text: Text, start = 0, end = text.length): DOMRect[] {
	const range = document.createRange();
	range.setStart(text, start);
	range.setEnd(text, end);
	return [...range.getClientRects()].filter(({ width }) => width > 0);
}

/** A text must neither be cut off nor leave its shape. Returns its visible lines. */
function checkText(text: Text): Line[] {
	const element = text.parentElement!;
	const rects = rectsOf(text);
	const path = pathOf(element);
	/** Element that ends its text with an ellipsis. */
	const clamp = path.slice(0, 4).find((one) => {
		const { textOverflow, webkitLineClamp } = styleOf(one);
		return textOverflow === 'ellipsis' || webkitLineClamp !== 'none';
	});
	if (clamp && !isIcon(element)) checkEllipsis(clamp, text, rects);
	checkWords(text, rects);

	const layer = path.find((one) => {
		const { position, overflowX, overflowY } = styleOf(one);
		return ['fixed', 'sticky'].includes(position) || scrolls(overflowX) || scrolls(overflowY);
	});
	// Text after an ellipsis still has rectangles, outside the element.
	const end = clamp
		? clamp.getBoundingClientRect().right - parseFloat(styleOf(clamp).paddingRight)
		: Infinity;
	const lines: Line[] = [];
	for (const { left, right, top, bottom, width, height } of rects) {
		// Ignores the invisible part of a truncated line, which has a second, shorter rectangle.
		if (rects.some((one) => one.left === left && one.top === top && one.width < width)) continue;
		// Shrinks the box to the visible glyphs, because line boxes may touch each other.
		const box = {
			left: left + 1,
			right: Math.min(right, end) - 1,
			top: top + height * 0.25,
			bottom: bottom - height * 0.25
		};
		const cut = cutBy(element, box);
		if (!cut) lines.push({ text, element, box, layer: layer ?? root });
		if (clamp) continue;
		if (cut && isSeenIn(cut, box)) report('cut text', element);
		if (!isIcon(element)) checkShape(path, box);
	}
	return lines;
}

/** Enough characters must remain visible before an ellipsis. */
function checkEllipsis(clamp: Element, text: Text, rects: DOMRect[]) {
	const rows = Number(styleOf(clamp).webkitLineClamp) || 1;
	/** Maximum width of each line, by its top position. */
	const widths = new Map<number, number>();
	for (const { top, width } of rects)
		widths.set(Math.round(top), Math.max(width, widths.get(Math.round(top)) ?? 0));
	const letterWidth =
		[...widths.values()].reduce((sum, width) => sum + width, 0) / text.data.trim().length;
	const isCut =
		clamp.scrollWidth > clamp.clientWidth + 1 || clamp.scrollHeight > clamp.clientHeight + 3;
	if (isCut && (clamp.clientWidth * rows) / letterWidth < LETTERS)
		report(`fewer than ${LETTERS} letters are visible of`, clamp);
}

/** A text must stay inside the button or box on which it is displayed. */
function checkShape([element, ...ancestors]: Element[], box: Box) {
	const shape = [element!, ...ancestors].slice(0, 3).find((one) => {
		const { backgroundColor, borderTopWidth, backgroundImage } = styleOf(one);
		const isTransparent = /, 0\)$/.test(backgroundColor);
		return !isTransparent || parseFloat(borderTopWidth) > 0 || backgroundImage !== 'none';
	});
	const around = shape?.getBoundingClientRect();
	if (
		around &&
		(box.left < around.left - 1 ||
			box.right > around.right + 1 ||
			box.top < around.top ||
			box.bottom > around.bottom)
	)
		report('leaves its shape', element!);
}

/** Words must not be broken without a hyphen. */
function checkWords(text: Text, rects: DOMRect[]) {
	const element = text.parentElement!;
	if (isIcon(element) || styleOf(element).hyphens === 'auto') return;
	if (rects.length < 2 || text.data.includes('://')) return;
	const words = /(?<![\p{L}@._])\p{L}{2,16}(?![\p{L}@_]|\.\p{L})/gu;
	for (const { index, 0: word } of text.data.matchAll(words)) {
		const tops = rectsOf(text, index, index + word.length).map(({ top }) => Math.round(top));
		if (new Set(tops).size > 1) report(`"${word}" is broken in`, element);
	}
}

/** Texts of the same layer must not overlap. */
function checkOverlaps(lines: Line[]) {
	/** Whether the text is a badge in or next to an icon. */
	const isBadge = (badge: Element, icon: Element) =>
		isIcon(icon) &&
		/^\s*[\d+]{1,4}\s*$/.test(badge.textContent) &&
		!!icon.parentElement?.contains(badge);
	lines.sort((one, other) => one.box.top - other.box.top);
	lines.forEach((upper, index) => {
		for (const lower of lines.slice(index + 1)) {
			if (lower.box.top >= upper.box.bottom - 1) break;
			if (lower.text === upper.text || lower.layer !== upper.layer) continue;
			if (isBadge(upper.element, lower.element) || isBadge(lower.element, upper.element)) continue;
			if (overlap(upper.box, lower.box).width > 2)
				report(`${nameOf(upper.element)} lies on`, lower.element);
		}
	});
}

/** The pictures of a button or row must not cover its text. */
function checkPictures(lines: Line[]) {
	/** Whether the element is in the normal flow, so that an overlap can't be intended. */
	const isInFlow = (element: Element, beside: Element) =>
		pathOf(element).every(
			(one) => one.contains(beside) || /static|relative/.test(styleOf(one).position)
		);
	for (const picture of root.querySelectorAll('button img, a img, label img')) {
		if (!isShown(picture)) continue;
		const row = picture.closest('button, a, label')!;
		for (const { element, box } of lines) {
			const { width, height } = overlap(picture.getBoundingClientRect(), box);
			if (!row.contains(element) || width < 3 || height < 3) continue;
			if (isInFlow(picture, element) && isInFlow(element, picture))
				report('a picture lies on', element);
		}
	}
}

/** Every control must be reachable by scrolling and not be covered by another element. */
function checkReachability() {
	for (const control of root.querySelectorAll<HTMLElement>(CONTROL)) {
		if (!isShown(control) || control.matches(':disabled')) continue;
		if (styleOf(control).pointerEvents === 'none') continue;
		const scrolled = pathOf(control).map((one) => [one, one.scrollLeft, one.scrollTop] as const);
		control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
		const { left, top, width, height } = control.getBoundingClientRect();
		const parts = [0.5, 0.05, 0.2, 0.8, 0.95];
		const isReached = parts.some((across) =>
			parts.some((down) => {
				const at = document.elementFromPoint(left + width * across, top + height * down);
				return control.contains(at) || (control as HTMLInputElement).labels?.[0]?.contains(at);
			})
		);
		if (width > 2 && height > 2 && !isReached) report('covered', control);
		for (const [one, left, top] of scrolled)
			if (one.scrollLeft !== left || one.scrollTop !== top)
				one.scrollTo({ left, top, behavior: 'instant' });
	}
}
