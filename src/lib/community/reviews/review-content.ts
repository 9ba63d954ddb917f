import { get } from 'svelte/store';
import { plainText } from '#lib/comics/talk/post-html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { titleError } from '#lib/core/field-rules.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Review } from '#lib/core/records.ts';

/** Input of the review form. */
export interface ReviewEntry {
	/** 1 to 10; 0 means no vote. */
	rating: number;
	title: string;
	message: EditorContent;
}

/** Error messages by field. */
export type ReviewErrors = Partial<Record<keyof ReviewEntry, string>>;

export const SHORTEST_REVIEW = 100;

export const NEW_REVIEW: ReviewEntry = { rating: 0, title: '', message: { html: '', text: '' } };

/** Converts a review, or a vote without a text, to the form's input. */
export const entryOf = ({
	vote = 0,
	title = '',
	text = ''
}: Partial<Review> = {}): ReviewEntry => ({
	rating: vote,
	title,
	message: { html: sanitizeHtml(text, reviewHtmlRules), text: plainText(text) }
});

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
