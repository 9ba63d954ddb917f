export interface SeasonPass {
	name?: string;
	startDate: string;
	endDate: string;
	/** The user has joined the season. */
	activated: boolean;
	/** The season is over and shows its summary. */
	finalResume?: boolean;
	subscriptionActive?: boolean;
	rewardsToBeRedeemed?: boolean;
	xp: number;
	rewards: Reward[];
	specialRewards?: Reward[];
	challenges: Challenge[];
	events: PassEvent[];
	theme: SeasonTheme;
	expIcon?: string;
	introBg?: string;
	introTitle?: string;
	introDeco?: string;
}

/** Colours, backgrounds and picture addresses of a season. */
export type SeasonTheme = Partial<
	Record<
		| 'bgGradient'
		| 'bgImg'
		| 'introDeco'
		| 'progressColor'
		| 'progressBg'
		| 'progressIcon'
		| 'expIcon'
		| 'rewardBg'
		| 'rewardBorderColor'
		| 'rewardIcon'
		| 'challengeBg'
		| 'challengeBorderColor'
		| 'challengeIconColor'
		| 'textColor'
		| 'weeksSeparatorColor'
		| 'specialRewardBg'
		| 'specialRewardPending'
		| 'specialRewardActive'
		| 'specialRewardExpired'
		| 'onboardingImg'
		| 'onboardingGradient'
		| 'onboardingHeader'
		| 'onboardingFooter',
		string
	>
>;

export interface Reward {
	_id: string;
	/** Missing on special rewards, which have a window of time instead. */
	xpRequired?: number;
	startDate?: string;
	endDate?: string;
	/** For subscribers. */
	premium: boolean;
	prize: 'coins' | 'coupon' | 'volume';
	/** Coins, or the percentage of a coupon. */
	quantity?: number;
	volume?: { pathName?: string; titleIT: string; number: number; coverImage: string };
	claimed: boolean;
}

export interface Challenge {
	_id: string;
	/** Its kind, "#" and a suffix. */
	code: string;
	name: string;
	description?: string;
	duration: 'day' | 'week' | 'season';
	startDate: string;
	endDate: string;
	completed: boolean;
	/** In seconds for reading times, as is `target`. */
	progress: number;
	target: number;
}

/** Extra challenges for a limited time, each paid in coins. */
export interface PassEvent {
	title: string;
	description?: string;
	quantity: number;
	startDate: string;
	endDate: string;
	challenges: Challenge[];
}

export interface Survey {
	startDate: string;
	endDate: string;
	link: string;
	reward?: { type: string; info?: string };
	/** HTML. */
	desc?: string;
	not_interested?: boolean;
	/** Opened from the home button. */
	fromFab?: boolean;
}
