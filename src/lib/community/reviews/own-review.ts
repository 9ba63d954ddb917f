import { addToLibrary, saveReview } from '#lib/comics/serie/own-actions.ts';
import { askReview, askUserData, ownSerie } from '#lib/comics/serie/own-records.ts';
import { convert } from '#lib/core/api/answers.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { Review } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { OwnText } from '../write/own-text.svelte.ts';
import { entryOf, NEW_REVIEW, type ReviewEntry } from './review-content.ts';

const storedReview = (pathName: string) => ownSerie({ pathName }).review;

/** The user's review of a series while it is written, the same in every form. */
export const reviewText = (pathName: string) =>
	new OwnText({
		id: `review ${pathName}`,
		blank: NEW_REVIEW,
		// With a vote that is still on its way.
		load: () => convert(askReview(pathName), () => entryOf(storedReview(pathName))),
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

/** Who writes about a series has read it somewhere: on paper, unless the library says otherwise. */
async function putIntoLibrary(pathName: string): Promise<boolean> {
	if (!ownSerie({ pathName }).userData && (await askUserData(pathName)).error) {
		showGenericError();
		return false;
	}
	if (ownSerie({ pathName }).userData?.format?.length) return true;
	return Boolean(await addToLibrary(pathName, 'paper'));
}
