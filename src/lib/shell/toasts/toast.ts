import { toastMessage } from '#lib/core/stores.ts';

export interface Toast {
	message: string;
	description?: string;
	type?: 'default' | 'achievement_unlocked' | 'reward_claimed' | 'reward_claiming_error';
	duration?: 'short' | 'medium' | 'long';
}

/** Shows a card at the bottom of the screen, after those that wait already. */
export function showToast({
	message,
	description = '',
	type = 'default',
	duration = 'short'
}: Toast): void {
	toastMessage.set({ message, description, type, duration });
}
