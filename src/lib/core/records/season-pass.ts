export interface SeasonPass {
	name?: string;
	startDate: string;
	endDate: string;
	/** Whether the user has joined the season. */
	activated: boolean;
	/** Whether the season has ended and its summary is displayed. */
	finalResume?: boolean;
	subscriptionActive?: boolean;
	/** Whether the user can claim a reward. */
	rewardsToBeRedeemed?: boolean;
	xp: number;
	rewards: Reward[];
	specialRewards?: Reward[];
	challenges: Challenge[];
	events: PassEvent[];
	theme?: SeasonTheme;
	expIcon?: string;
	introBg?: string;
	introTitle?: string;
	introDeco?: string;
}

/** Colours, backgrounds and image URLs of a season. */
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
	/** Undefined for special rewards, which are available for a limited time instead. */
	xpRequired?: number;
	startDate?: string;
	endDate?: string;
	/** Only for subscribers. */
	premium: boolean;
	prize: 'coins' | 'coupon' | 'volume';
	/** Number of coins, or discount of a coupon in percent. */
	quantity?: number;
	volume?: { pathName?: string; titleIT: string; number: number; coverImage: string };
	claimed: boolean;
}

export interface Challenge {
	_id: string;
	/** Kind of challenge, "#" and a suffix. */
	code: string;
	name: string;
	description?: string;
	duration: 'day' | 'week' | 'season';
	startDate: string;
	endDate: string;
	completed: boolean;
	/** `progress` and `target` are in seconds for challenges about reading time. */
	progress: number;
	target: number;
}

/** Additional challenges for a limited time. Each is rewarded with coins. */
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
	/** HTML */
	desc?: string;
	not_interested?: boolean;
	/** Whether the popup was opened with the floating button on the home page. */
	fromFab?: boolean;
}
