import type { FriendshipState } from '#lib/core/records.ts';
import type { FriendshipStep } from './friendship.ts';

interface FriendshipControl {
	icon: string;
	/** The key of its text. */
	text: string;
	variant?: 'primary' | 'secondary';
	/** Where two stand side by side. */
	justIcon?: boolean;
}

export const CONTROLS: Record<FriendshipStep, FriendshipControl> = {
	ask: { icon: 'person_add', text: 'common.add' },
	withdraw: { icon: 'person_remove', text: 'common.remove', variant: 'secondary' },
	remove: { icon: 'person_remove', text: 'common.remove', variant: 'secondary' },
	accept: { icon: 'done', text: 'common.accept', justIcon: true },
	decline: { icon: 'close', text: 'common.decline', variant: 'secondary', justIcon: true }
};

/**
 * The steps that a list of friends offers with each of them. Only in one's own does one take back:
 * elsewhere it is not what one came for.
 */
export function stepsIn(isOwnList: boolean, state: FriendshipState | undefined): FriendshipStep[] {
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
