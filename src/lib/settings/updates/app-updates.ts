import { UPDATE_2024_01_A_PATH, UPDATE_2024_02_A_PATH } from '#lib/core/files.ts';

export interface AppUpdate {
	/** Format "DD/MM/YYYY". */
	date: string;
	number: string;
	/** Not translated. */
	description: string;
}

/** Version history of the app. Newer updates are described in `update-pictures.ts`. */
export const APP_UPDATES: readonly AppUpdate[] = [
	{
		date: '19/01/2024',
		number: '0001',
		description: 'Introdotti VovUrid, carrello e login tramite social network'
	},
	{
		date: '29/02/2024',
		number: '0002',
		description: 'Introdotto il calendario per tenere traccia di uscite ed eventi'
	},
	{
		date: '09/07/2024',
		number: '0003',
		description: 'Introdotti abbonamento, community, nuova ricerca e tante altre novità!'
	}
];

/** Translation keys and symbols that are joined to one line. */
type Words = readonly string[];

export interface UpdateSlide {
	title: Words;
	lines: readonly Words[];
	picture?: string;
	/** Replaces the image on wide screens. */
	widePicture?: string;
	/** Text below the image. */
	note?: string;
}

export interface SlideSet {
	introImage: string;
	slides: readonly UpdateSlide[];
	/** File that stores whether the user has seen the slides. */
	flag: { path: string; content: object };
}

const COINS = '/images/updates/2024_01_A';
const CALENDAR = '/images/updates/2024_02_A';

const coinCartSocialSlides: SlideSet = {
	introImage: `${COINS}/coinCartSocial_background_intro.webp`,
	flag: { path: UPDATE_2024_01_A_PATH, content: { update2024_01_A_firstOpenData: true } },
	slides: [
		{
			title: ['ctx.coin_cart_social_ad.intro.title', '✨'],
			lines: [
				['ctx.coin_cart_social_ad.intro.coin', '💸'],
				['ctx.coin_cart_social_ad.intro.cart', '🛒'],
				['ctx.coin_cart_social_ad.intro.social', '📱']
			],
			picture: `${COINS}/coinCartSocial_intro.webp`
		},
		{
			title: ['ctx.coin_cart_social_ad.coin.title', '🌟'],
			lines: [
				['💰', 'ctx.coin_cart_social_ad.coin.buy_package'],
				['✨', 'ctx.coin_cart_social_ad.coin.no_limits'],
				['🚀', 'ctx.coin_cart_social_ad.coin.follow_us'],
				['ctx.coin_cart_social_ad.coin.choose']
			],
			picture: `${COINS}/coinCartSocial_coins.webp`
		},
		{
			title: ['ctx.coin_cart_social_ad.cart.title', '🛍'],
			lines: [
				['ctx.coin_cart_social_ad.cart.add_to_cart'],
				['⚡', 'ctx.coin_cart_social_ad.cart.safe'],
				['ctx.coin_cart_social_ad.cart.find_here', '👀']
			],
			picture: `${COINS}/coinCartSocial_cart.webp`
		},
		{
			title: ['ctx.coin_cart_social_ad.social.title', '📱'],
			lines: [
				['ctx.coin_cart_social_ad.social.easy_login', '🏎'],
				['ctx.coin_cart_social_ad.social.sync'],
				['ctx.coin_cart_social_ad.social.apple']
			],
			picture: `${COINS}/coinCartSocial_social.webp`,
			note: 'ctx.coin_cart_social_ad.social.reopen'
		}
	]
};

const calendarSlides: SlideSet = {
	introImage: `${CALENDAR}/calendar_digital.webp`,
	flag: { path: UPDATE_2024_02_A_PATH, content: { update2024_02_A_firstOpenData: true } },
	slides: [
		{
			title: ['ctx.updates_calendar.digital.title', '📱'],
			lines: [
				['ctx.updates_calendar.digital.new_release', '🥳'],
				['ctx.updates_calendar.digital.favorite', '😄']
			]
		},
		{
			title: ['ctx.updates_calendar.paper.title', '📚'],
			lines: [['ctx.updates_calendar.paper.new_release', '😱']],
			picture: `${CALENDAR}/calendar_paper.webp`
		},
		{
			title: ['ctx.updates_calendar.extra.title', '🤩'],
			lines: [['ctx.updates_calendar.extra.new_events', '👀']],
			picture: `${CALENDAR}/calendar_extra_mobile.webp`,
			widePicture: `${CALENDAR}/calendar_extra_desktop.webp`,
			note: 'ctx.coin_cart_social_ad.social.reopen'
		}
	]
};

export const SLIDE_SETS: Record<string, SlideSet | undefined> = {
	'0001': coinCartSocialSlides,
	'0002': calendarSlides
};
