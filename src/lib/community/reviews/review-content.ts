import { get } from 'svelte/store';
import { plainText } from '#lib/comics/talk/post-html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { titleError } from '#lib/core/field-rules.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Review } from '#lib/core/records.ts';

/** What the writer of a review fills in. */
export interface ReviewEntry {
	/** 0 is none. */
	rating: number;
	title: string;
	message: EditorContent;
}

/** What is wrong with each field, in words. */
export type ReviewErrors = Partial<Record<keyof ReviewEntry, string>>;

export const SHORTEST_REVIEW = 100;

export const NEW_REVIEW: ReviewEntry = { rating: 0, title: '', message: { html: '', text: '' } };

/** What the form starts with: the review as it stands, or the bare vote. */
export const entryOf = ({
	vote = 0,
	title = '',
	text = ''
}: Partial<Review> = {}): ReviewEntry => ({
	rating: vote,
	title,
	message: { html: sanitizeHtml(text, reviewHtmlRules), text: plainText(text) }
});

/** As its readers see it: without blanks at its ends. */
export const lengthOf = ({ text }: EditorContent) => text.trim().length;

const ERRORS = 'ctx.serie.community.review.write.error';

export function errorsOf({ rating, title, message }: ReviewEntry): ReviewErrors {
	const words = (name: string) => get(t)(`${ERRORS}.${name}`);
	const wrongTitle = titleError(title, `${ERRORS}.title`);
	return {
		...(rating < 1 && { rating: words('rating') }),
		...(wrongTitle && { title: wrongTitle }),
		...(lengthOf(message) < SHORTEST_REVIEW && { message: words('content') })
	};
}
