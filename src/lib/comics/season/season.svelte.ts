import dayjs from 'dayjs';
import { fromStore, get, type Writable } from 'svelte/store';
import {
	getSeasonPassStatus,
	NO_SEASON_PASS,
	participateSeasonPass,
	refreshSeasonPass,
	updateChallengeProgress
} from '#lib/core/api/app.ts';
import {
	readDataJson,
	SEASON_PASS_DATA_PATH,
	SEASON_PASS_USER_PROGRESS_PATH,
	writeDataFile
} from '#lib/core/files.ts';
import {
	savePreference,
	SEASON_PASS_FAB_KEY,
	SEASON_PASS_INTRO_KEY,
	SEASON_PASS_KEY
} from '#lib/core/preferences.ts';
import type { Challenge, SeasonPass, SeasonTheme } from '#lib/core/records.ts';
import { isRunning, runAction } from '#lib/core/saving/actions.svelte.ts';
import * as stores from '#lib/core/stores.ts';
import { windowState } from '#lib/core/time-window.ts';
import { hasClaimable, isOpen, readingChallenges, withClaim } from './pass-rules.ts';

/**
 * State of the season for the user. "joined" means that the season is running and the user takes part.
 */
type PassStatus =
	'loading' | 'failed' | 'none' | 'coming' | 'offered' | 'joined' | 'summary' | 'over';

/** Part of a challenge code that identifies challenges for visiting certain pages. */
type ChallengeWord = 'availability' | 'advsearch' | 'visitranking';

const JOINING = 'join season pass';

/** The user's fields in a season's record, as they are before joining. */
const NO_PROGRESS = {
	activated: false,
	subscriptionActive: false,
	rewardsToBeRedeemed: false,
	xp: 0,
	rewards: [],
	specialRewards: [],
	challenges: [],
	events: []
} satisfies Partial<SeasonPass>;

/** Store whose changes are saved on the device. */
function saved(store: Writable<boolean>, key: string) {
	const state = fromStore(store);
	return {
		get current() {
			return state.current;
		},
		set current(value) {
			store.set(value);
			void savePreference(key, value);
		}
	};
}

/**
 * Current season of the seasonal pass with the user's progress. Only this class changes the season's
 * stores and files.
 */
export class Season {
	/** Whether the user isn't interested in this season. */
	readonly declined = saved(stores.seasonPass, SEASON_PASS_KEY);
	/** Whether the home page displays a button for the pass. */
	readonly onHome = saved(stores.seasonPassFab, SEASON_PASS_FAB_KEY);
	/** Whether the introduction is still to be played. */
	readonly introPending = saved(stores.seasonPassIntro, SEASON_PASS_INTRO_KEY);

	status = $state<PassStatus>('loading');
	readonly #record = fromStore(stores.seasonPassData);
	/**
	 * Rewards claimed since the app started. A response sent before the claim still lists them as
	 * unclaimed.
	 */
	#claimed: readonly string[] = [];
	#restored?: Promise<void>;
	#lastRequest = 0;
	/** Number of the request whose response was applied last. Those to earlier requests are outdated. */
	#applied = 0;

	get record(): SeasonPass | undefined {
		return this.#record.current || undefined;
	}

	get theme(): SeasonTheme {
		const { record } = this;
		// Older seasons contain the theme's fields directly in the record.
		return { expIcon: record?.expIcon, ...(record?.theme ?? record) };
	}

	/** Date on which the status changes. The new status must be requested from the service. */
	get nextChange(): string | undefined {
		if (this.status === 'coming') return this.record?.startDate;
		return this.status === 'joined' || this.status === 'offered' ? this.record?.endDate : undefined;
	}

	/** Loads the season when the app starts. Returns false if the request has to be repeated. */
	async load(): Promise<boolean> {
		await this.#restore();
		return this.#request(getSeasonPassStatus);
	}

	/** Loads the season when the pass is opened. Participants see their last known progress meanwhile. */
	async refresh(): Promise<void> {
		await this.#restore();
		if (Date.now() < Date.parse(get(stores.seasonPassStartDate))) {
			this.status = 'coming';
			return;
		}
		if (this.status !== 'joined') this.status = this.#activeSeason ? 'joined' : 'loading';
		await this.#request(refreshSeasonPass);
	}

	get isJoining(): boolean {
		return isRunning(JOINING);
	}

	async participate(): Promise<void> {
		const response = await runAction(JOINING, { save: participateSeasonPass });
		if (!response) return;
		this.#ignorePending();
		this.#apply(response.data);
		this.onHome.current = true;
	}

	/** Hides the button on the home page. The menus still lead to the pass. */
	decline(): void {
		this.declined.current = true;
		this.onHome.current = false;
	}

	/** Offers the current season to a user who signs in. */
	resetSeasonPassFlags(): void {
		this.declined.current = false;
		const { record } = this;
		if (record && Date.now() < Date.parse(record.endDate)) this.onHome.current = true;
	}

	markClaimed(id: string, claimed: boolean): void {
		this.#claimed = this.#claimed.filter((known) => known !== id);
		if (claimed) this.#claimed = [...this.#claimed, id];
		if (this.record) this.#store(withClaim(this.record, id, claimed));
	}

	/** The running season, if the user has joined it. Only then do their actions advance challenges. */
	get #activeSeason(): SeasonPass | undefined {
		const pass = get(stores.seasonPassUserProgress);
		return pass && windowState(pass, Date.now()) === 'active' ? pass : undefined;
	}

	/** Reports pages read and reading time to the open challenges about reading. */
	advanceReading(read: { pages: number; seconds: number }): void {
		const pass = this.#activeSeason;
		if (!pass) return;
		const codes = readingChallenges(pass);
		for (const unit of ['pages', 'seconds'] as const) {
			const [challengeCodes, progress] = [codes[unit], read[unit]];
			if (challengeCodes.length === 0 || progress === 0) continue;
			void updateChallengeProgress({ challengeCodes, progress, mode: 'add' });
		}
	}

	/**
	 * Adds 1 to the progress of today's open challenges whose code contains `word`. Returns whether there
	 * were any.
	 */
	advanceChallenges(word: ChallengeWord): boolean {
		const pass = this.#activeSeason;
		if (!pass) return false;

		let advanced = false;
		const advance = (challenge: Challenge): Challenge => {
			const { code } = challenge;
			if (!isOpen(challenge) || !code.toLowerCase().includes(word)) return challenge;
			const progress = challenge.progress + 1;
			void updateChallengeProgress({ challengeCodes: code, progress, mode: 'set' });
			advanced = true;
			return { ...challenge, progress, completed: progress >= challenge.target };
		};
		const challenges = pass.challenges.map(advance);
		const events = pass.events.map((event) => ({
			...event,
			challenges: event.challenges.map(advance)
		}));
		if (advanced) {
			this.#ignorePending();
			this.#store({ ...pass, challenges, events });
		}
		return advanced;
	}

	/**
	 * Restores the last saved season. Without it, the response to the first request would look like a new
	 * season.
	 */
	#restore(): Promise<void> {
		return (this.#restored ??= (async () => {
			const [season, own] = await Promise.all([
				readDataJson<SeasonPass>(SEASON_PASS_DATA_PATH),
				readDataJson<SeasonPass>(SEASON_PASS_USER_PROGRESS_PATH)
			]);
			// The saved progress may belong to an earlier season.
			const last = own?.startDate === season?.startDate ? own : season;
			if (last) stores.seasonPassData.set(last);
		})());
	}

	async #request(send: typeof refreshSeasonPass): Promise<boolean> {
		const request = ++this.#lastRequest;
		const { data, error, statusCode } = await send();
		if (request < this.#applied) return false;
		if (!error) {
			this.#applied = request;
			this.#apply(data);
		} else if (data === NO_SEASON_PASS) {
			this.status = 'none';
			this.#hide();
		} else if (this.status === 'loading' && request === this.#lastRequest) this.status = 'failed';
		return statusCode !== 0;
	}

	/** Ignores the responses to pending requests, which lack the user's latest change. */
	#ignorePending(): void {
		this.#applied = ++this.#lastRequest;
	}

	/** Applies the response to any of the requests for the season. */
	#apply(response: SeasonPass): void {
		const { activated, finalResume, startDate } = response;
		if (Date.now() < Date.parse(startDate)) this.status = 'coming';
		else if (activated) this.status = finalResume ? 'summary' : 'joined';
		else this.status = finalResume ? 'over' : 'offered';

		const isNew = !this.record || !dayjs(startDate).isSame(this.record.startDate, 'day');
		// Rewards of different seasons can have the same IDs.
		if (isNew) this.#claimed = [];
		if (this.status === 'over') this.#hide();
		else {
			// Users may have joined on another device, after declining the season on this one or before signing
			// in on it.
			const joinedElsewhere = activated && (this.declined.current || !get(stores.seasonPassActive));
			stores.seasonPassActive.set(true);
			if (isNew || joinedElsewhere) {
				this.declined.current = false;
				this.onHome.current = true;
			}
			if (isNew) this.introPending.current = !finalResume;
		}

		// Some responses lack parts of the season's pictures and colours.
		const known = isNew ? undefined : this.record;
		const theme = response.theme ? { ...known?.theme, ...response.theme } : known?.theme;
		let pass: SeasonPass = { ...known, ...response, theme };
		for (const id of this.#claimed) pass = withClaim(pass, id, true);
		this.#store(pass);
	}

	/** Removes the season from the home page and the menus. */
	#hide(): void {
		stores.seasonPassActive.set(false);
		this.onHome.current = false;
	}

	#store(pass: SeasonPass): void {
		const season = { ...pass, rewardsToBeRedeemed: hasClaimable(pass, Date.now()) };
		stores.seasonPassData.set(season);
		// After a sign-out, only the file without progress is kept, so that the season isn't new again.
		void writeDataFile(SEASON_PASS_DATA_PATH, { ...season, ...NO_PROGRESS });
		if (season.activated) void writeDataFile(SEASON_PASS_USER_PROGRESS_PATH, season);
	}
}

export const season = new Season();
