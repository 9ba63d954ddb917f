import { openPopup } from '#lib/core/history.ts';

let answer = (_here: boolean) => {};

/**
 * Asks whether to read on this device in place of the one that does, and resolves to whether that may go
 * on here now.
 */
export function askToReadHere(): Promise<boolean> {
	answer(false);
	const answered = new Promise<boolean>((resolve) => (answer = resolve));
	void openPopup('showReadHere');
	return answered;
}

/** For the popup that asks. Whatever follows the first answer counts no more. */
export const answerReadHere = (here: boolean) => answer(here);
