import type { User } from '../accounts/model.ts';
import { now } from '../clock.ts';
import { newId, type State } from '../state.ts';
import type { Activity } from './model.ts';

/** Returns the friendship or the pending request between two users, in either direction. */
export function friendshipBetween(state: State, one: string, other: string) {
	return state.friendships.find(
		({ from, to }) => (from === one && to === other) || (from === other && to === one)
	);
}

export function areFriends(state: State, one: string, other: string): boolean {
	return friendshipBetween(state, one, other)?.accepted ?? false;
}

/** Private profiles are only visible to their owner and the owner's friends. */
export function canSee(state: State, owner: User, viewer?: User): boolean {
	if (!owner.settings.privateProfile || owner._id === viewer?._id) return true;
	return viewer !== undefined && areFriends(state, owner._id, viewer._id);
}

export function notify(
	state: State,
	userId: string,
	kind: string,
	title: string,
	text: string,
	data: Record<string, unknown> = {}
): void {
	state.notifications.push({
		_id: newId(state),
		userId,
		kind,
		read: false,
		title,
		text,
		createdAt: now().toISOString(),
		data
	});
}

/** Adds an entry to a user's activity feed. */
export function record(
	state: State,
	userId: string,
	action: string,
	content: Activity['content'] = {}
): void {
	const createdAt = now().toISOString();
	state.activities.push({ _id: newId(state), userId, action, createdAt, content });
}
