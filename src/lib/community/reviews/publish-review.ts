import { addToLibrary, saveReview } from '#lib/comics/serie/own-actions.ts';
import { askUserData, ownSerie } from '#lib/comics/serie/own-records.ts';
import { ACTIONS_USER_STORE_REVIEW_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { ReviewEntry } from './review-content.ts';

/** Tells whether the service has the review; a failure has been told to the user. */
export async function publishReview(
	pathName: string,
	{ rating, title, message }: ReviewEntry
): Promise<boolean> {
	const isNew = !ownSerie({ pathName }).review?.text;
	if (isNew && !(await putIntoLibrary(pathName))) return false;
	const text = sanitizeHtml(message.html, reviewHtmlRules);
	if (!(await saveReview(pathName, { vote: rating, title, text }))) return false;
	void rememberReview();
	return true;
}

/** Who writes about a series has read it somewhere: on paper, unless the library says otherwise. */
async function putIntoLibrary(pathName: string): Promise<boolean> {
	if (!ownSerie({ pathName }).userData && (await askUserData(pathName)).error) {
		showGenericError();
		return false;
	}
	if (ownSerie({ pathName }).userData?.format?.length) return true;
	return Boolean(await addToLibrary(pathName, 'paper'));
}

/** Whoever writes reviews is asked to rate the app. */
async function rememberReview(): Promise<void> {
	const actions = await readDataJson<object>(ACTIONS_USER_STORE_REVIEW_PATH);
	await writeDataFile(ACTIONS_USER_STORE_REVIEW_PATH, { ...actions, wroteReview: true });
}
