/** Digits of all boxes after an input, and the index of the box to focus. */
export interface CodeStep {
	digits: string[];
	focus: number;
}

/**
 * Handles text typed into one box. A digit typed next to the old one replaces it; a whole code, filled in
 * by the phone, is spread over all boxes.
 */
export function typeDigits(digits: string[], at: number, text: string): CodeStep {
	if (text === '') return { digits: digits.with(at, ''), focus: at };
	const added = text.length === 2 ? text.replace(digits[at]!, '') : text;
	return spreadDigits(digits, at, added);
}

export function spreadDigits(digits: string[], at: number, text: string): CodeStep {
	const typed = text.replace(/\D/g, '');
	// A whole code starts at the first box, wherever it was pasted.
	if (typed.length >= digits.length) at = 0;
	const added = typed.slice(0, digits.length - at);
	if (added === '') return { digits, focus: at };
	const next = digits.map((digit, index) => added[index - at] ?? digit);
	return { digits: next, focus: Math.min(at + added.length, digits.length - 1) };
}

export function deleteLastDigit(digits: string[]): CodeStep {
	const last = digits.findLastIndex((digit) => digit !== '');
	return last < 0 ? { digits, focus: 0 } : { digits: digits.with(last, ''), focus: last };
}
