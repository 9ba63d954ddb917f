import { markupOf, plainText } from '#lib/comics/talk/post-html.ts';
import { runFormAction } from '#lib/core/saving/actions.svelte.ts';
import { convert } from '#lib/core/api/responses.ts';
import { createComment, editComment, getMyComment } from '#lib/core/api/community.ts';
import { comments } from '#lib/core/saving/cached-records.ts';
import type { Comment, Reaction, SerieSummary } from '#lib/core/records.ts';
import { OwnText } from './own-text.svelte.ts';

export interface CommentEntry {
	text: string;
	/** Mood of the author; null if none is selected. */
	emoji: Reaction | null;
}

const NEW_COMMENT: CommentEntry = { text: '', emoji: null };

/** Draft of the user's comment on a series. */
export function commentText({ _id: seriesId, pathName }: SerieSummary & { _id: string }) {
	let own: Comment | undefined;

	const load = () =>
		convert(getMyComment({ seriesId }), (comment): CommentEntry => {
			own = comment;
			return own ? { text: plainText(own.text), emoji: own.emoji ?? null } : NEW_COMMENT;
		});

	async function save({ text, emoji }: CommentEntry): Promise<Comment | undefined> {
		const content = { text: markupOf(text), emoji: emoji ?? undefined, entityId: pathName };
		const answer = await runFormAction({
			save: () => (own ? editComment({ ...content, commentId: own._id }) : createComment(content))
		});
		if (!answer) return undefined;
		const { _id, text: saved } = answer.data;
		comments.store(_id, { text: saved, emoji: content.emoji }, performance.now());
		return { ...answer.data, userReaction: own?.userReaction };
	}

	return new OwnText({ id: `comment ${pathName}`, blank: NEW_COMMENT, load, save });
}
