import { plainText } from '#lib/comics/talk/post-html.ts';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { reviewHtmlRules, sanitizeHtml } from '#lib/core/html.ts';
import type { Review } from '#lib/core/records.ts';

/** What the writer of a review fills in. */
export interface ReviewEntry {
	/** 0 is none. */
	rating: number;
	title: string;
	message: EditorContent;
}

/** Keys of what is wrong with each field. */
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

export const errorsOf = ({ rating, title, message }: ReviewEntry): ReviewErrors => ({
	...(rating < 1 && { rating: `${ERRORS}.rating` }),
	...(!title && { title: `${ERRORS}.title` }),
	...(lengthOf(message) < SHORTEST_REVIEW && { message: `${ERRORS}.content` })
});
