import { currentTime } from '#lib/core/app-return.ts';
import type { Thread } from '#lib/core/records.ts';

export type CommentOption = 'modify' | 'delete' | 'report';

type Authored = Pick<Thread, 'user' | 'createdAt'>;

/** Time limit for editing a message, in ms. */
const EDIT_MS = 30 * 60 * 1000;

const isOwn = ({ user }: Pick<Thread, 'user'>, userId: string | undefined) =>
	userId !== undefined && user?._id === userId;

/** Returns the options that the user has for a message. */
export function optionsOf(
	message: Authored,
	userId: string | undefined,
	now = currentTime()
): CommentOption[] {
	if (!isOwn(message, userId)) return ['report'];
	return now - Date.parse(message.createdAt) < EDIT_MS ? ['modify', 'delete'] : ['delete'];
}

/** Returns the label for the author's role; empty for ordinary users. */
export function roleOf(message: Pick<Thread, 'user'>, userId: string | undefined): string {
	if (isOwn(message, userId)) return 'Tu';
	const { role = 'user' } = message.user ?? {};
	return role === 'user' ? '' : role;
}
