import { openPopup } from '#lib/core/history/history.ts';

/**
 * Whether this device has taken over the reading session, the user has cancelled, or the service has
 * refused.
 */
export type ReadHereAnswer = 'here' | 'given-up' | 'refused';

let answer = (_answer: ReadHereAnswer) => {};

/** Asks the user whether to take over the reading session from another device. */
export function confirmReadingHere(): Promise<ReadHereAnswer> {
	answer('given-up');
	const answered = new Promise<ReadHereAnswer>((resolve) => (answer = resolve));
	void openPopup('showReadHere');
	return answered;
}

/** Called by the popup with the user's decision. Only the first call has an effect. */
export const answerReadingHere = (given: ReadHereAnswer) => answer(given);
