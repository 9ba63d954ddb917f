/**
 * Global stores with their defaults. Each is only set by the module that owns it, as a whole, except
 * `captchaV2`, `cartShake` and `loadingOverlay`, which several modules set.
 * `preferences.ts` lists those that are saved on the device.
 */
import { derived, toStore, writable } from 'svelte/store';
import { currentTime } from './app-return.ts';
import type {
	CoinShopOptions,
	DeviceInfo,
	Notification,
	OnboardingPreferences,
	ProfileSettings,
	PurchaseResult,
	SearchHistoryEntry,
	SeasonPass,
	SubscriptionChange,
	Survey,
	Toast,
	User,
	UserSubscription,
	Wallet
} from './records.ts';

export const logged = writable('');
export const user = writable<Partial<User>>({});
/**
 * ID of the current user; empty for guests. Unlike `logged`, the ID doesn't change when the same user
 * signs in again.
 */
export const userId = derived(user, ({ _id = '' }) => _id);
export const profileSettings = writable<ProfileSettings>({ vibration: false });
export const deviceInfo = writable<DeviceInfo | undefined>();
export const emailToVerify = writable('');
/** True if the session has expired and the user has to sign in again. */
export const forceLogout = writable(false);
/** True while the user is signing out or deleting the account. */
export const leaving = writable(false);
/** reCAPTCHA token; empty or false if not solved. */
export const captchaV2 = writable<string | false>(false);
export const deviceRegistered = writable(false);
export const loadingOverlay = writable(false);
export const welcomeBonus = writable<{ eligible?: boolean; value?: number }>({});
export const rewardPopup = writable<{ variant: 'congratulation' | 'error' }>({
	variant: 'congratulation'
});
export const rewardPopupOpen = writable(false);
export const onboardingPreferences = writable<OnboardingPreferences>({
	genres: [],
	categories: [],
	vorlanDiscoverySource: [],
	vorlanExpectedUse: []
});

export const offlineNavigation = writable(false);
export const panicMode = writable(false);
export const newVersionAlert = writable<{
	alertNewVersionPopupOpen: boolean;
	alertType: 'optional' | 'obligatory';
}>({ alertNewVersionPopupOpen: false, alertType: 'optional' });
export const toastMessage = writable<Toast>({ message: '' });
export const mainScrollContainer = writable<HTMLElement | undefined>();
export const appRootElement = writable<HTMLElement | undefined>();
export const menuCollapsed = writable(false);
export const notifications = writable<Notification[]>([]);
export const newUpdateSeen = writable(false);
export const audioPlayer = writable({ src: '', playing: false });

/** Path of a page, or "seasonal-pass", to open when the app is ready. */
export const pendingNavigation = writable('');
export const sectionNavigating = writable(false);
export const subpageNavigating = writable(false);
export const focusOnInput = writable(false);

export const seriesSearchReady = writable(false);
export const searchFocusRequested = writable(false);
export const userSearch = writable({ availability: 'digital' });
export const searchChronology = writable<SearchHistoryEntry[]>([]);
export const tagsCacheVersion = writable(1);
export const forceCachesRefreshKey = writable({ tagsCache: 1 });

export const libraryCardsSettings = writable({
	showStatus: true,
	showToRead: true,
	showOwnedVolumes: true,
	showAvailability: true,
	showVote: true
});
export const userLibrary = writable({ format: 'digital', view: 'grid' });

/** Value of `wallet` until it is loaded. */
export const UNKNOWN_WALLET: Wallet = { balance: 0, bonusCoins: 0, total: 0 };
export const wallet = writable(UNKNOWN_WALLET);
export const cartVolumesNumber = writable(0);
export const cartShake = writable(false);
export const shop = writable({ hideSubStep: false });
/** Value of `subscriptions` until it is loaded. */
export const UNKNOWN_SUBSCRIPTIONS: Partial<UserSubscription>[] = [{}];
/** The first entry is the subscription to the app itself; an empty record means none. */
export const subscriptions = writable(UNKNOWN_SUBSCRIPTIONS);
export const userSubscription = derived(subscriptions, ([own]) => own ?? {});
/**
 * Whether the user has an active subscription. Offline, it is valid until the end of the paid period, or
 * indefinitely if it is renewed automatically. Older versions of the app didn't store it, so an unknown one
 * counts as active: otherwise, the chapters that were downloaded with it couldn't be read.
 */
export const subscribed = derived(
	[subscriptions, offlineNavigation, logged, toStore(currentTime)],
	([$subscriptions, offline, token]) => {
		if (offline && $subscriptions === UNKNOWN_SUBSCRIPTIONS) return token !== '';
		const [own] = $subscriptions;
		const endsOffline = offline && !own?.autoRenewal;
		return own?.active === true && !(endsOffline && Date.parse(own.expires ?? '') < Date.now());
	}
);
export const subscriptionChange = writable<SubscriptionChange>({});
export const subscriptionCheckRunning = writable(false);
/** Kept in memory instead of the page state, so that Back can't reopen a completed purchase. */
export const coinShopOptions = writable<CoinShopOptions | undefined>(undefined);
export const purchaseResult = writable<PurchaseResult>({});
export const purchaseResultOpen = writable(false);
/** True while a payment for coins is pending. */
export const checkoutInProgress = writable(false);

// Seasonal pass. Only the class `Season` in `comics/season` changes these stores.
/** Whether the user has declined the current season. */
export const seasonPass = writable(false);
/** Whether the home page displays a button for the pass. */
export const seasonPassFab = writable(true);
/** Whether the introduction of the season is still to be played. */
export const seasonPassIntro = writable(false);
/** Whether the menus display the pass. */
export const seasonPassActive = writable(true);
/** The last known season, with the user's progress. */
export const seasonPassData = writable<SeasonPass | ''>('');
/** The season, if the user has joined it. */
export const seasonPassUserProgress = derived(seasonPassData, (pass): SeasonPass | '' =>
	pass && pass.activated ? pass : ''
);
export const seasonPassStartDate = derived([seasonPassData, seasonPassActive], ([pass, active]) =>
	pass && active ? pass.startDate : ''
);
export const seasonPassRewardsToRedeem = derived(
	seasonPassUserProgress,
	(pass) => pass !== '' && pass.rewardsToBeRedeemed === true
);
export const surveyPopupOpen = writable(false);
export const surveyPopupData = writable<Partial<Survey>>({});
export const surveyFab = writable(true);
export const dontShowAnymore = writable<string[]>([]);

// These stores keep their defaults, because no code changes them yet.
/** If true, forms require a solved reCAPTCHA. */
export const errorCaptcha = writable(false);
export const captchaV2ExchangeRate = writable<unknown>();
/** If true, the phone's back button does nothing. */
export const backButtonLocked = writable(false);
/** If true, the phone's back button only sets this store to false. */
export const dismissOnBack = writable(false);
/** If true, links and buttons with `hideTextMobile` have no label. */
export const squeezeNavbar = writable(false);
/** If true, links of submenus have no label. */
export const squeezeSubmenu = writable(false);
/** If true, signing out sends no request to the service. */
export const skipServerLogout = writable(false);
export const mobileNative = writable(false);
export const views = writable({});
export const shortcut = writable<unknown[]>([]);

// These stores are updated, but no code reads them yet.
/** Number of pending requests without the flag `hideLoading`. */
export const pendingRequests = writable(0);
export const tagsLoading = writable(false);
export const readerReloading = writable(false);
export const unreadNotifications = writable(0);
/** Icon and URL of the active navigation link. */
export const actualSubRoute = writable({ icon: '', value: '' });
export const seriesSearchEngine = writable<object>({});
