import { get } from 'svelte/store';
import { runAction } from '#lib/core/saving/actions.svelte.ts';
import {
	acceptFriendRequest,
	cancelFriendRequest,
	declineFriendRequest,
	refreshUser,
	removeFriend,
	sendFriendRequest
} from '#lib/core/api/users.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { emit } from '#lib/core/saving/events.ts';
import { openPopup } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { FriendshipState } from '#lib/core/records.ts';
import { requestProfile, friendshipWith, profiles } from '../profiles.ts';

const ACTIONS = {
	ask: { save: sendFriendRequest, outcome: 'pending_sent' },
	withdraw: { save: cancelFriendRequest, outcome: 'not_friend' },
	accept: { save: acceptFriendRequest, outcome: 'friend' },
	decline: { save: declineFriendRequest, outcome: 'not_friend' },
	remove: { save: removeFriend, outcome: 'not_friend' }
} satisfies Record<string, { save: typeof removeFriend; outcome: FriendshipState }>;

export type FriendshipAction = keyof typeof ACTIONS;

/** Removing a friend must be confirmed in a popup; other actions start at once. */
export function startAction(action: FriendshipAction, username: string): void {
	if (action === 'remove') void openPopup('removeFriendAction', username);
	else void changeFriendship(action, username);
}

/**
 * Optimistic update on all screens. If the other user has changed the friendship first, the service
 * refuses and the current state is displayed.
 */
export async function changeFriendship(action: FriendshipAction, username: string): Promise<void> {
	const { save, outcome } = ACTIONS[action];
	const before = friendshipWith({ username });
	await runAction(`friendship ${username}`, {
		waits: true,
		save: async (): Promise<ApiResult> => {
			const response = await profiles.change(
				username,
				'isFriend',
				() => outcome,
				() => save({ friendUsername: username })
			);
			const refreshed = requestProfile(username);
			if (response.error) {
				await refreshed;
				const now = friendshipWith({ username });
				if (now !== outcome && !(action === 'ask' && now === 'friend')) return response;
			}
			void refreshUser();
			emit('friendship', { username });
			return { data: undefined, error: false, statusCode: response.statusCode };
		},
		explain: () => {
			const now = friendshipWith({ username });
			const isNews = now !== before && (now === 'friend' || now === 'not_friend');
			return isNews ? get(t)(`ctx.profile.meanwhile.${now}`, { username }) : undefined;
		}
	});
}
