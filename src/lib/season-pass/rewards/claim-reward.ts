import { get } from 'svelte/store';
import { season } from '#lib/comics/season/season.svelte.ts';
import { claimSeasonPassReward, refreshSeasonPass } from '#lib/core/api/app.ts';
import { READ_LIMIT_MS } from '#lib/core/api/request.ts';
import { refreshWallet } from '#lib/core/api/shop.ts';
import { reconnectsWithin } from '#lib/core/network-return.ts';
import type { Reward } from '#lib/core/records.ts';
import { runAction } from '#lib/core/saving/actions.svelte.ts';
import { emit } from '#lib/core/saving/events.ts';
import { wallet } from '#lib/core/stores.ts';

/** Returns the service's response, or undefined if the reward is still unclaimed. */
export async function claimReward({
	_id,
	prize,
	quantity,
	volume
}: Reward): Promise<{ refundedCoins?: number } | undefined> {
	const response = await runAction(`claim ${_id}`, {
		save: async () => {
			const mayRefund = prize === 'volume' && (await refreshWallet());
			const before = mayRefund ? get(wallet).total : Infinity;
			const response = await claimSeasonPassReward(_id);
			// If the response was lost, checks whether the reward was claimed, and an owned volume refunded
			// in coins.
			if (!response.error || !(await isClaimed(_id))) return response;
			if (mayRefund) await refreshWallet();
			const refundedCoins = get(wallet).total - before;
			const data = refundedCoins > 0 ? { refundedCoins } : {};
			return { data, error: false, statusCode: 200 };
		},
		show: () => {
			season.markClaimed(_id, true);
			return () => season.markClaimed(_id, false);
		},
		explain: () => ({
			message: 'Si è verificato un errore. Riprova più tardi.',
			type: 'reward_claiming_error',
			duration: 'short'
		})
	});
	if (!response) {
		// Refreshes the pass, because the season may have changed since it was loaded.
		void season.refresh();
		return undefined;
	}
	emit('gift', { coins: (prize === 'coins' ? quantity : response.data.refundedCoins) ?? 0 });
	void refreshWallet();
	emit('purchase', { pathNames: volume?.pathName ? [volume.pathName] : [] });
	return response.data;
}

/** Asks the service, because the reward is already marked as claimed in the app. */
async function isClaimed(id: string): Promise<boolean> {
	// The network may have failed together with the request, and is usually back soon.
	await reconnectsWithin(READ_LIMIT_MS);
	const { data, error } = await refreshSeasonPass();
	if (error) return false;
	const rewards = [...data.rewards, ...(data.specialRewards ?? [])];
	return rewards.some(({ _id, claimed }) => _id === id && claimed);
}
