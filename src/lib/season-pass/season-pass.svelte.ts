import { get } from 'svelte/store';
import { season } from '#lib/comics/season/season.svelte.ts';
import { runAction } from '#lib/core/saving/actions.svelte.ts';
import {
	claimSeasonPassReward,
	NO_SEASON_PASS,
	participateSeasonPass,
	refreshSeasonPass
} from '#lib/core/api/app.ts';
import { READ_LIMIT_MS } from '#lib/core/api/request.ts';
import { refreshWallet } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import { SEASON_PASS_USER_PROGRESS_PATH, writeDataFile } from '#lib/core/files.ts';
import { reconnectsWithin } from '#lib/core/network-return.ts';
import { savePreference, SEASON_PASS_FAB_KEY, SEASON_PASS_KEY } from '#lib/core/preferences.ts';
import type { Reward, SeasonPass } from '#lib/core/records.ts';
import {
	seasonPass,
	seasonPassData,
	seasonPassFab,
	seasonPassRewardsToRedeem,
	seasonPassStartDate,
	seasonPassUserProgress,
	wallet
} from '#lib/core/stores.ts';
import { windowState } from '#lib/core/time-window.ts';
import { hasClaimable } from './pass-rules.ts';

/**
 * State of the season for the user. "joined" means that the season is running and the user takes part.
 */
export type PassStatus =
	'loading' | 'failed' | 'none' | 'coming' | 'offered' | 'joined' | 'summary' | 'over';

export const JOINING = 'join season pass';

class UserPass {
	status = $state<PassStatus>('loading');
	/**
	 * Rewards claimed since the app started. A response sent before the claim still lists them as
	 * unclaimed.
	 */
	#claimed = new Set<string>();
	#lastRequest = 0;

	/** Date on which the status changes. The new status must be requested from the service. */
	get nextChange(): string | undefined {
		if (this.status === 'coming') return get(seasonPassStartDate);
		return this.status === 'joined' || this.status === 'offered'
			? season.record?.endDate
			: undefined;
	}

	/** Loads the pass. The cached progress of a running season is displayed until the service responds. */
	async refresh(): Promise<void> {
		if (new Date() < new Date(get(seasonPassStartDate))) {
			this.status = 'coming';
			return;
		}
		const own = get(seasonPassUserProgress);
		const known = own && own.activated && windowState(own, Date.now()) === 'active';
		if (this.status !== 'joined') this.status = known ? 'joined' : 'loading';

		const request = ++this.#lastRequest;
		const { data, error } = await refreshSeasonPass();
		if (request !== this.#lastRequest) return;
		if (!error) this.#apply(data);
		else if (data === NO_SEASON_PASS) this.status = 'none';
		else if (this.status === 'loading') this.status = 'failed';
	}

	async participate(): Promise<void> {
		const response = await runAction(JOINING, { save: participateSeasonPass });
		if (!response) return;
		// Invalidates pending requests, whose responses would be outdated.
		this.#lastRequest++;
		this.#apply({ ...response.data, theme: { ...season.theme, ...response.data.theme } });
		await this.saveInterest(true);
	}

	/**
	 * Saves the user's decision. Without interest, the pass is only available in the menus, not on the home
	 * page.
	 */
	async saveInterest(interested: boolean): Promise<void> {
		seasonPass.set(!interested);
		seasonPassFab.set(interested);
		await savePreference(SEASON_PASS_KEY, !interested);
		await savePreference(SEASON_PASS_FAB_KEY, interested);
	}

	/** Returns the service's response, or undefined if the reward is still unclaimed. */
	async claim({ _id, prize, volume }: Reward): Promise<{ refundedCoins?: number } | undefined> {
		const response = await runAction(`claim ${_id}`, {
			save: async () => {
				const mayRefund = prize === 'volume' && (await refreshWallet());
				const before = mayRefund ? get(wallet).total : Infinity;
				const response = await claimSeasonPassReward(_id);
				// If the response was lost, checks whether the reward was claimed, and an owned volume refunded
				// in coins.
				if (!response.error || !(await this.#isClaimed(_id))) return response;
				if (mayRefund) await refreshWallet();
				const refundedCoins = get(wallet).total - before;
				const data = refundedCoins > 0 ? { refundedCoins } : {};
				return { data, error: false, statusCode: 200 };
			},
			show: () => {
				this.#claimed.add(_id);
				this.#markClaimed(_id, true);
				return () => {
					this.#claimed.delete(_id);
					this.#markClaimed(_id, false);
				};
			},
			explain: () => ({
				message: 'Si è verificato un errore. Riprova più tardi.',
				type: 'reward_claiming_error',
				duration: 'short'
			})
		});
		if (!response) {
			// Refreshes the pass, because the season may have changed since it was loaded.
			void this.refresh();
			return undefined;
		}
		void refreshWallet();
		emit('purchase', { pathNames: volume?.pathName ? [volume.pathName] : [] });
		return response.data;
	}

	async #isClaimed(id: string): Promise<boolean> {
		// The network may have failed together with the request, and is usually back soon.
		await reconnectsWithin(READ_LIMIT_MS);
		const { data, error } = await refreshSeasonPass();
		if (error) return false;
		const rewards = [...data.rewards, ...(data.specialRewards ?? [])];
		return rewards.some(({ _id, claimed }) => _id === id && claimed);
	}

	#apply(response: SeasonPass) {
		const { activated, finalResume, startDate, challenges, events } = response;
		if (startDate) seasonPassStartDate.set(startDate);
		if (new Date() < new Date(startDate)) this.status = 'coming';
		else if (activated) this.status = finalResume ? 'summary' : 'joined';
		else this.status = finalResume ? 'over' : 'offered';
		if (this.status === 'over') return;
		// The comic reader uses the challenges in `seasonPassData`, whose progress depends on reading.
		seasonPassData.update((known) => ({ ...(known || response), challenges, events }));
		this.#store(response);
		for (const id of this.#claimed) this.#markClaimed(id, true);
	}

	#markClaimed(id: string, claimed: boolean) {
		const pass = get(seasonPassUserProgress);
		if (!pass) return;
		const mark = (reward: Reward) => (reward._id === id ? { ...reward, claimed } : reward);
		this.#store({
			...pass,
			rewards: pass.rewards.map(mark),
			specialRewards: pass.specialRewards?.map(mark)
		});
	}

	#store(pass: SeasonPass) {
		seasonPassUserProgress.set(pass);
		if (!pass.activated) return;
		seasonPassRewardsToRedeem.set(hasClaimable(pass, Date.now()));
		void writeDataFile(SEASON_PASS_USER_PROGRESS_PATH, pass);
	}
}

export const userPass = new UserPass();
