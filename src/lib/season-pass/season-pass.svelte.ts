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
import { returnsWithin } from '#lib/core/network-return.ts';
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

/** What there is to show of the season; "joined" while it runs and the user takes part. */
export type PassStatus =
	'loading' | 'failed' | 'none' | 'coming' | 'offered' | 'joined' | 'summary' | 'over';

export const JOINING = 'join season pass';

/** The season as the signed-in user has it. */
class UserPass {
	status = $state<PassStatus>('loading');
	/** What was claimed in this visit: an answer that left the service before doesn't know it. */
	#claimed = new Set<string>();
	#asked = 0;

	/** When something else is to be shown; only the service knows what. */
	get nextChange(): string | undefined {
		if (this.status === 'coming') return get(seasonPassStartDate);
		return this.status === 'joined' || this.status === 'offered'
			? season.record?.endDate
			: undefined;
	}

	/** Asks the service; what is known of a season that the user takes part in shows at once. */
	async refresh(): Promise<void> {
		if (new Date() < new Date(get(seasonPassStartDate))) {
			this.status = 'coming';
			return;
		}
		const own = get(seasonPassUserProgress);
		const known = own && own.activated && windowState(own, Date.now()) === 'active';
		if (this.status !== 'joined') this.status = known ? 'joined' : 'loading';

		const asked = ++this.#asked;
		const { data, error } = await refreshSeasonPass();
		if (asked !== this.#asked) return;
		if (!error) this.#learn(data);
		else if (data === NO_SEASON_PASS) this.status = 'none';
		else if (this.status === 'loading') this.status = 'failed';
	}

	async participate(): Promise<void> {
		const answer = await runAction(JOINING, { save: participateSeasonPass });
		if (!answer) return;
		// An answer that is under way was asked before.
		this.#asked++;
		this.#learn({ ...answer.data, theme: { ...season.theme, ...answer.data.theme } });
		await this.keepInterest(true);
	}

	/** Whoever isn't interested finds the pass in the menus only, until they join. */
	async keepInterest(interested: boolean): Promise<void> {
		seasonPass.set(!interested);
		seasonPassFab.set(interested);
		await savePreference(SEASON_PASS_KEY, !interested);
		await savePreference(SEASON_PASS_FAB_KEY, interested);
	}

	/** Resolves to what the service gave, or to nothing when the reward is still there to be claimed. */
	async claim({ _id, prize, volume }: Reward): Promise<{ refundedCoins?: number } | undefined> {
		const answer = await runAction(`claim ${_id}`, {
			save: async () => {
				const mayRefund = prize === 'volume' && (await refreshWallet());
				const before = mayRefund ? get(wallet).total : Infinity;
				const answer = await claimSeasonPassReward(_id);
				// An answer that got lost may have been a yes, and coins in place of a volume.
				if (!answer.error || !(await this.#isClaimed(_id))) return answer;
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
		if (!answer) {
			// The season may have changed since it was shown.
			void this.refresh();
			return undefined;
		}
		void refreshWallet();
		emit('purchase', { pathNames: volume?.pathName ? [volume.pathName] : [] });
		return answer.data;
	}

	async #isClaimed(id: string): Promise<boolean> {
		// The network may have gone with the answer, and mostly is back soon.
		await returnsWithin(READ_LIMIT_MS);
		const { data, error } = await refreshSeasonPass();
		if (error) return false;
		const rewards = [...data.rewards, ...(data.specialRewards ?? [])];
		return rewards.some(({ _id, claimed }) => _id === id && claimed);
	}

	#learn(answer: SeasonPass) {
		const { activated, finalResume, startDate, challenges, events } = answer;
		if (startDate) seasonPassStartDate.set(startDate);
		if (new Date() < new Date(startDate)) this.status = 'coming';
		else if (activated) this.status = finalResume ? 'summary' : 'joined';
		else this.status = finalResume ? 'over' : 'offered';
		if (this.status === 'over') return;
		// The reader takes from there what reading counts for.
		seasonPassData.update((known) => ({ ...(known || answer), challenges, events }));
		this.#keep(answer);
		for (const id of this.#claimed) this.#markClaimed(id, true);
	}

	#markClaimed(id: string, claimed: boolean) {
		const pass = get(seasonPassUserProgress);
		if (!pass) return;
		const mark = (reward: Reward) => (reward._id === id ? { ...reward, claimed } : reward);
		this.#keep({
			...pass,
			rewards: pass.rewards.map(mark),
			specialRewards: pass.specialRewards?.map(mark)
		});
	}

	#keep(pass: SeasonPass) {
		seasonPassUserProgress.set(pass);
		if (!pass.activated) return;
		seasonPassRewardsToRedeem.set(hasClaimable(pass, Date.now()));
		void writeDataFile(SEASON_PASS_USER_PROGRESS_PATH, pass);
	}
}

export const userPass = new UserPass();
