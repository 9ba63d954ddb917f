import type { Thread } from '#lib/core/records.ts';

export interface CommentGroup {
	key: number;
	comments: Thread[];
}

const GROUP_SIZE = 10;

/**
 * Splits comments into small groups for `content-visibility`, since browsers check fifty groups faster
 * than five hundred comments. When others are added or deleted, a comment stays in its group, because
 * moving it would recreate its card and close its replies.
 */
export class CommentGroups {
	/** Key of each comment's group by the comment's ID. */
	readonly #keys = new Map<string, number>();
	#count = 0;

	split(comments: readonly Thread[]): CommentGroup[] {
		const groups: CommentGroup[] = [];
		for (const comment of comments) {
			const known = this.#keys.get(comment._id);
			let group = groups.at(-1);
			const hasRoom = group !== undefined && group.comments.length < GROUP_SIZE;
			if (!group || (known === undefined ? !hasRoom : known !== group.key)) {
				// Keys must be unique, even if the order of the comments has changed.
				const isFree = known !== undefined && !groups.some(({ key }) => key === known);
				group = { key: isFree ? known : this.#count++, comments: [] };
				groups.push(group);
			}
			group.comments.push(comment);
			this.#keys.set(comment._id, group.key);
		}
		return groups;
	}
}
