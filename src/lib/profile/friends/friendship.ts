/** What the signed-in user does about a friendship, from any screen that shows the other one. */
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
import { loadProfileOf, friendshipWith, profiles } from '../profiles.ts';

const STEPS = {
	ask: { save: sendFriendRequest, outcome: 'pending_sent' },
	withdraw: { save: cancelFriendRequest, outcome: 'not_friend' },
	accept: { save: acceptFriendRequest, outcome: 'friend' },
	decline: { save: declineFriendRequest, outcome: 'not_friend' },
	remove: { save: removeFriend, outcome: 'not_friend' }
} satisfies Record<string, { save: typeof removeFriend; outcome: FriendshipState }>;

export type FriendshipStep = keyof typeof STEPS;

/** What a control asks for. To part is asked about first. */
export function takeStep(step: FriendshipStep, username: string): void {
	if (step === 'remove') void openPopup('removeFriendAction', username);
	else void changeFriendship(step, username);
}

/**
 * Takes a step towards somebody, or back, and shows it everywhere at once. The other one may have
 * answered or withdrawn meanwhile: the service refuses then, and what has become of it is shown.
 */
export async function changeFriendship(step: FriendshipStep, username: string): Promise<void> {
	const { save, outcome } = STEPS[step];
	const before = friendshipWith({ username });
	await runAction(`friendship ${username}`, {
		waits: true,
		save: async (): Promise<ApiResult> => {
			const answer = await profiles.change(
				username,
				'isFriend',
				() => outcome,
				() => save({ friendUsername: username })
			);
			const renewed = loadProfileOf(username);
			if (answer.error) {
				await renewed;
				const now = friendshipWith({ username });
				if (now !== outcome && !(step === 'ask' && now === 'friend')) return answer;
			}
			void refreshUser();
			emit('friendship', { username });
			return { data: undefined, error: false, statusCode: answer.statusCode };
		},
		explain: () => {
			const now = friendshipWith({ username });
			const isNews = now !== before && (now === 'friend' || now === 'not_friend');
			return isNews ? get(t)(`ctx.profile.meanwhile.${now}`, { username }) : undefined;
		}
	});
}
