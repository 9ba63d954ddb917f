import { openPopup } from '#lib/core/history/history.ts';

/** Whether what needs the reading session goes on here now, is given up, or was refused it. */
export type ReadHereAnswer = 'here' | 'given-up' | 'refused';

let answer = (_answer: ReadHereAnswer) => {};

/** Asks whether to read on this device in place of the one that does. */
export function confirmReadingHere(): Promise<ReadHereAnswer> {
	answer('given-up');
	const answered = new Promise<ReadHereAnswer>((resolve) => (answer = resolve));
	void openPopup('showReadHere');
	return answered;
}

/** For the popup that asks. Whatever follows the first answer counts no more. */
export const answerReadHere = (given: ReadHereAnswer) => answer(given);
