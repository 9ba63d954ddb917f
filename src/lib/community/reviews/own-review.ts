import { addToLibrary, saveReview } from '#lib/comics/serie/own-actions.ts';
import { loadOwnReview, loadUserData, cachedSerie } from '#lib/comics/serie/user-records.ts';
import { convert } from '#lib/core/api/responses.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { Review } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { OwnText } from '../write/own-text.svelte.ts';
import { entryOf, NEW_REVIEW, type ReviewEntry } from './review-content.ts';

const storedReview = (pathName: string) => cachedSerie({ pathName }).review;

/** Draft of the user's review of a series, shared by all forms. */
export const reviewText = (pathName: string) =>
	new OwnText({
		id: `review ${pathName}`,
		blank: NEW_REVIEW,
		// The cached review also contains a vote that is still being saved.
		load: () => convert(loadOwnReview(pathName), () => entryOf(storedReview(pathName))),
		save: (entry) => publish(pathName, entry)
	});

async function publish(
	pathName: string,
	{ rating, title, message }: ReviewEntry
): Promise<Review | undefined> {
	const isNew = !storedReview(pathName)?.text;
	if (isNew && !(await putIntoLibrary(pathName))) return undefined;
	const text = sanitizeHtml(message.html, reviewHtmlRules);
	if (!(await saveReview(pathName, { vote: rating, title, text }))) return undefined;
	countForStoreReview({ wroteReview: true });
	return storedReview(pathName) as Review;
}

/** Reviewed series are added to the library, as a paper edition unless it contains another format. */
async function putIntoLibrary(pathName: string): Promise<boolean> {
	if (!cachedSerie({ pathName }).userData && (await loadUserData(pathName)).error) {
		showGenericError();
		return false;
	}
	if (cachedSerie({ pathName }).userData?.format?.length) return true;
	return Boolean(await addToLibrary(pathName, 'paper'));
}
