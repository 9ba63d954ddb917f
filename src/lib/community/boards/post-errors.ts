import type { EditorContent } from '#lib/comics/talk/posting.ts';

/** The most tags of one post. */
export const MAX_TAGS = 3;

/** What is still missing, by field: keys of texts. */
export interface PostErrors {
	title?: string;
	text?: string;
	tags?: string;
}

const TEXTS = 'ctx.serie.community_board.form.error';

export function errorsOf(title: string, { text }: EditorContent, tags: number): PostErrors {
	return {
		...(!title && { title: `${TEXTS}.title` }),
		...(!text.trim() && { text: `${TEXTS}.text` }),
		...(tags === 0 && { tags: `${TEXTS}.no_tags` }),
		...(tags > MAX_TAGS && { tags: `${TEXTS}.too_many_tags` })
	};
}
