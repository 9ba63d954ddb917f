import { get } from 'svelte/store';
import type { EditorContent } from '#lib/comics/talk/posting.ts';
import { titleError } from '#lib/core/field-rules.ts';
import { t } from '#lib/core/i18n/i18n.ts';

/** Maximum number of tags per post. */
export const MAX_TAGS = 3;

/** Error messages by field. */
export interface PostErrors {
	title?: string;
	text?: string;
	attachments?: string;
	tags?: string;
}

const TEXTS = 'ctx.serie.community_board.form.error';

export function errorsOf(title: string, { text }: EditorContent, tags: number): PostErrors {
	const words = (name: string) => get(t)(`${TEXTS}.${name}`);
	const wrongTitle = titleError(title, `${TEXTS}.title`);
	return {
		...(wrongTitle && { title: wrongTitle }),
		...(!text.trim() && { text: words('text') }),
		...(tags === 0 && { tags: words('no_tags') }),
		...(tags > MAX_TAGS && { tags: words('too_many_tags') })
	};
}
