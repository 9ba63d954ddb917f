/**
 * The values that the whole app shares, each with its default. Whoever owns a value's meaning sets
 * it, always as a whole; `preferences.ts` tells which of them outlive the app.
 */
import { derived, writable } from 'svelte/store';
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

// Session and account
export const logged = writable('');
export const user = writable<Partial<User>>({});
/** Whose marks a screen shows: '' for a guest. A new session of the same user changes nothing of them. */
export const userId = derived(user, ({ _id = '' }) => _id);
export const profileSettings = writable<ProfileSettings>({ vibration: false });
export const deviceInfo = writable<DeviceInfo | undefined>();
export const emailToVerify = writable('');
export const skipServerLogout = writable(false);
/** The service doesn't know the session any more, and the user is asked to sign in again. */
export const forceLogout = writable(false);
/** The user is signing out, or their account is going: there is nobody to ask. */
export const leaving = writable(false);
/** The solved bot check's token; empty or false without one. */
export const captchaV2 = writable<string | false>(false);
export const captchaV2ExchangeRate = writable<unknown>();
export const errorCaptcha = writable(false);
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

// App state
/** Calls under way that the loading indicator counts. */
export const pendingRequests = writable(0);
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
export const unreadNotifications = writable(0);
export const newUpdateSeen = writable(false);
export const audioPlayer = writable({ src: '', playing: false });

// Navigation
/** An app path, or "seasonal-pass", that waits until the app can open it. */
export const pendingNavigation = writable('');
export const sectionNavigating = writable(false);
export const subpageNavigating = writable(false);
export const readerReloading = writable(false);
export const backButtonLocked = writable(false);
export const dismissOnBack = writable(false);
export const focusOnInput = writable(false);
export const squeezeNavbar = writable(false);
export const squeezeSubmenu = writable(false);
export const actualSubRoute = writable({ icon: '', value: '' });
export const mobileNative = writable(false);

// Search and tags
export const seriesSearchEngine = writable<object>({});
export const seriesSearchReady = writable(false);
export const searchFocusRequested = writable(false);
export const userSearch = writable({ availability: 'digital' });
export const searchChronology = writable<SearchHistoryEntry[]>([]);
export const tagsLoading = writable(false);
export const tagsCacheVersion = writable(1);
export const forceCachesRefreshKey = writable({ tagsCache: 1 });

// Library and wishlist
export const libraryCardsSettings = writable({
	showStatus: true,
	showToRead: true,
	showOwnedVolumes: true,
	showAvailability: true,
	showVote: true
});
export const userLibrary = writable({ format: 'digital', view: 'grid' });
export const views = writable({});
export const shortcut = writable<unknown[]>([]);

// Shop and subscription
/** Until the service has told how much there is. */
export const UNKNOWN_WALLET: Wallet = { balance: 0, bonusCoins: 0, total: 0 };
export const wallet = writable(UNKNOWN_WALLET);
export const cartVolumesNumber = writable(0);
export const cartShake = writable(false);
export const shop = writable({ hideSubStep: false });
/** The first is the product's own subscription; an empty record stands for none. */
export const subscriptions = writable<Partial<UserSubscription>[]>([{}]);
export const userSubscription = derived(subscriptions, ([own]) => own ?? {});
/**
 * The product's own subscription is running. Without a connection the last known record tells, until
 * the day to which it is paid.
 */
export const subscribed = derived(
	[userSubscription, offlineNavigation],
	([own, offline]) =>
		own.active === true && !(offline && Date.parse(own.expires ?? '') < Date.now())
);
export const subscriptionChange = writable<SubscriptionChange>({});
export const subscriptionCheckRunning = writable(false);
/** Kept out of the history, where a purchase that is over would open the shop again. */
export const coinShopOptions = writable<CoinShopOptions | undefined>(undefined);
export const purchaseResult = writable<PurchaseResult>({});
export const purchaseResultOpen = writable(false);
/** Coins are being paid for. */
export const checkoutInProgress = writable(false);

// Seasonal pass, surveys and promotions
export const seasonPass = writable(false);
export const seasonPassFab = writable(true);
export const seasonPassIntro = writable(false);
export const seasonPassActive = writable(true);
export const seasonPassData = writable<SeasonPass | ''>('');
export const seasonPassUserProgress = writable<SeasonPass | ''>('');
export const seasonPassStartDate = writable('');
export const seasonPassRewardsToRedeem = writable(false);
export const surveyPopupOpen = writable(false);
export const surveyPopupData = writable<Partial<Survey>>({});
export const surveyFab = writable(true);
export const dontShowAnymore = writable<string[]>([]);
