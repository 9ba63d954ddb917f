/** The boxes of a code, one digit each, and the box that is typed in next. */
export interface CodeStep {
	digits: string[];
	focus: number;
}

/**
 * What a box is told when its text changes from `old`: a digit typed beside the old one replaces
 * it, a whole code (filled in by the phone) spreads over the boxes that follow.
 */
export function typeDigits(digits: string[], at: number, text: string): CodeStep {
	if (text === '') return { digits: digits.with(at, ''), focus: at };
	const added = text.length === 2 ? text.replace(digits[at]!, '') : text;
	return spreadDigits(digits, at, added);
}

export function spreadDigits(digits: string[], at: number, text: string): CodeStep {
	const typed = text.replace(/\D/g, '');
	// A whole code is meant for all boxes, whichever it was dropped on.
	if (typed.length >= digits.length) at = 0;
	const added = typed.slice(0, digits.length - at);
	if (added === '') return { digits, focus: at };
	const next = digits.map((digit, index) => added[index - at] ?? digit);
	const end = at + added.length;
	return { digits: next, focus: next.includes('') ? Math.min(end, digits.length - 1) : end - 1 };
}

export function deleteLastDigit(digits: string[]): CodeStep {
	const last = digits.findLastIndex((digit) => digit !== '');
	return last < 0 ? { digits, focus: 0 } : { digits: digits.with(last, ''), focus: last };
}
