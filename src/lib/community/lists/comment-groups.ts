import type { Thread } from '#lib/core/records.ts';

export interface CommentGroup {
	key: string;
	comments: Thread[];
}

/** About one in ten, and always the same ones. */
const opensGroup = ({ _id }: Thread) =>
	[..._id].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % 10 === 0;

/**
 * A few comments each: a browser finds out sooner which of fifty groups are near the screen than which
 * of five hundred comments. They stay together whatever comes before or after them.
 */
export function groupComments(comments: readonly Thread[]): CommentGroup[] {
	const groups: CommentGroup[] = [{ key: 'first', comments: [] }];
	for (const comment of comments) {
		if (opensGroup(comment)) groups.push({ key: comment._id, comments: [] });
		groups.at(-1)!.comments.push(comment);
	}
	return groups.filter((group) => group.comments.length > 0);
}
