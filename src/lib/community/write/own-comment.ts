import { markupOf, plainText } from '#lib/comics/talk/post-html.ts';
import { attempt } from '#lib/core/saving/act.svelte.ts';
import { convert } from '#lib/core/api/answers.ts';
import { createComment, editComment, getMyComment } from '#lib/core/api/community.ts';
import { comments } from '#lib/core/saving/records-now.ts';
import type { Comment, Reaction, SerieSummary } from '#lib/core/records.ts';
import { OwnText } from './own-text.svelte.ts';

export interface CommentEntry {
	text: string;
	/** The writer's mood; nothing before one is chosen. */
	emoji: Reaction | null;
}

const NEW_COMMENT: CommentEntry = { text: '', emoji: null };

/** The user's comment on a series while it is written. */
export function commentText({ _id: seriesId, pathName }: SerieSummary & { _id: string }) {
	let own: Comment | undefined;

	const load = () =>
		convert(getMyComment({ seriesId }), (comment): CommentEntry => {
			own = comment;
			return own ? { text: plainText(own.text), emoji: own.emoji ?? null } : NEW_COMMENT;
		});

	async function save({ text, emoji }: CommentEntry): Promise<Comment | undefined> {
		const content = { text: markupOf(text), emoji: emoji ?? undefined, entityId: pathName };
		const answer = await attempt({
			save: () => (own ? editComment({ ...content, commentId: own._id }) : createComment(content))
		});
		if (!answer) return undefined;
		const { _id, text: saved } = answer.data;
		comments.learn(_id, { text: saved, emoji: content.emoji }, performance.now());
		return { ...answer.data, userReaction: own?.userReaction };
	}

	return new OwnText({ id: `comment ${pathName}`, blank: NEW_COMMENT, load, save });
}
