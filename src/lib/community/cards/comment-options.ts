import type { Thread } from '#lib/core/records.ts';

export type CommentOption = 'modify' | 'delete' | 'report';

type Authored = Pick<Thread, 'user' | 'createdAt'>;

/** A message can be changed while its readers still remember it. */
const EDIT_MS = 30 * 60 * 1000;

const isOwn = ({ user }: Pick<Thread, 'user'>, userId: string | undefined) =>
	userId !== undefined && user?._id === userId;

/** What the user may do with a message. */
export function optionsOf(
	message: Authored,
	userId: string | undefined,
	now = Date.now()
): CommentOption[] {
	if (!isOwn(message, userId)) return ['report'];
	return now - Date.parse(message.createdAt) < EDIT_MS ? ['modify', 'delete'] : ['delete'];
}

/** What is said of its writer; nothing of an ordinary one. */
export function roleOf(message: Pick<Thread, 'user'>, userId: string | undefined): string {
	if (isOwn(message, userId)) return 'Tu';
	const { role = 'user' } = message.user ?? {};
	return role === 'user' ? '' : role;
}
