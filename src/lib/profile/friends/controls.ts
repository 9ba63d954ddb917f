import type { FriendshipState } from '#lib/core/records.ts';
import type { IconName } from '#lib/kit/media/icons.ts';
import type { FriendshipAction } from './friendship.ts';

interface FriendshipControl {
	icon: IconName;
	/** Translation key. */
	text: string;
	variant?: 'primary' | 'secondary';
	/** Displays only the icon, where two buttons are side by side. */
	justIcon?: boolean;
}

export const CONTROLS: Record<FriendshipAction, FriendshipControl> = {
	ask: { icon: 'person_add', text: 'common.add' },
	withdraw: { icon: 'person_remove', text: 'common.remove', variant: 'secondary' },
	remove: { icon: 'person_remove', text: 'common.remove', variant: 'secondary' },
	accept: { icon: 'done', text: 'common.accept', justIcon: true },
	decline: { icon: 'close', text: 'common.decline', variant: 'secondary', justIcon: true }
};

/**
 * Actions for an entry in a list of friends. Only the signed-in user's own list offers to withdraw a
 * request or remove a friend.
 */
export function availableActions(
	isOwnList: boolean,
	state: FriendshipState | undefined
): FriendshipAction[] {
	switch (state) {
		case 'not_friend':
			return ['ask'];
		case 'pending_received':
			return ['accept', 'decline'];
		case 'pending_sent':
			return isOwnList ? ['withdraw'] : [];
		case 'friend':
			return isOwnList ? ['remove'] : [];
		default:
			return [];
	}
}
