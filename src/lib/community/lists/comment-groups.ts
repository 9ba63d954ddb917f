import type { Thread } from '#lib/core/records.ts';

export interface CommentGroup {
	key: string;
	comments: Thread[];
}

/** Whether a comment starts a new group. True for about one in ten comments, always the same ones. */
const opensGroup = ({ _id }: Thread) =>
	[..._id].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 10 === 0;

/**
 * Splits comments into small groups for `content-visibility`, since browsers check fifty groups faster
 * than five hundred comments. Groups remain the same when comments are added before or after them.
 */
export function groupComments(comments: readonly Thread[]): CommentGroup[] {
	const groups: CommentGroup[] = [{ key: 'first', comments: [] }];
	for (const comment of comments) {
		if (opensGroup(comment)) groups.push({ key: comment._id, comments: [] });
		groups.at(-1)!.comments.push(comment);
	}
	return groups.filter((group) => group.comments.length > 0);
}
