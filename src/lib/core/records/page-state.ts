import type { LibraryFormat } from './library.ts';
import type { CoinShopStep, UnpaidPurchase } from './shop.ts';

/** Page state keys that are true while a popup or menu is open. */
type Flag =
	// Popups and menus of the app shell
	| 'showPopupLogin'
	| 'showNotification'
	| 'showNewUpdatePopupOpen'
	| 'userMenuOpen'
	| 'showLogout'
	| 'showImageGallery'
	// Popups about series and the catalogue
	| 'showPopupAddToLibrary'
	| 'showPopupAddToPlaylist'
	| 'showPopupEditSerieStatus'
	| 'showGallery'
	| 'showDashboard'
	| 'showSerieShare'
	| 'showReview'
	| 'showReaderPopupVolume'
	| 'showReaderSettings'
	| 'shopPopupRankingFilters'
	| 'showPopupAdvanceSearchWrapper'
	// Popups of the library and downloads
	| 'showPopupLibraryCustomization'
	| 'showPopupLibraryStats'
	| 'showPopupLibraryStatus'
	| 'showPopupLibraryTags'
	| 'downloadDeleteAllChapterForSerie'
	| 'downloadMultipleDeleteSelection'
	// Popups of the community
	| 'showPopupDashboardFilter'
	| 'showPopupSearchSerie'
	| 'showPopupSerieRating'
	| 'showPopupSerieRatingRemove'
	| 'showPopupThreadFromMainBoard'
	| 'showPopupThreadFromNotification'
	| 'showPopupWriteThread'
	| 'showReviewEditConfirmExit'
	| 'showReviewGuide'
	// Popups of profiles and playlists
	| 'showFriends'
	| 'showProfileFavoritesCharactersPopup'
	| 'showProfileFavoritesSeriesPopup'
	| 'showPlaylistClone'
	| 'showPlaylistDelete'
	| 'showPlaylistEdit'
	| 'showPlaylistPopupAddSerie'
	| 'showPlaylistShare'
	| 'showPlaylistStats'
	| 'showPopupCreatePlaylist'
	// Popups of the settings
	| 'showChangeEmail'
	| 'showChangePassword'
	| 'showDeleteAccount'
	// Popups of the shop, seasonal pass and calendar
	| 'showPopupCoinInfo'
	| 'showPopupCoinPackages'
	| 'showPopupGiftCouponRedeemed'
	| 'showPopupInfoBonusCoin'
	| 'showPopupManageSubscription'
	| 'showPopupReactivateSubscription'
	| 'showPopupRedeemCoinPackage'
	| 'showPopupSeasonalPass'
	| 'showPopupInfoPassFromCounter'
	| 'showPopupDatePicker'
	| 'showReadHere';

/** Page state keys with a string value, such as an ID or the selected tab. */
type Choice =
	| 'showSerie'
	| 'showActivity'
	| 'removeFriendAction'
	| 'showMenuMultiOptions'
	| 'showPopupSerieReadingOptions'
	| 'showDeleteCommentChoice'
	| 'showPopupCommentFull'
	| 'showPopupCommentShare'
	| 'showPopupDiscussionReport'
	| 'showDeleteReviewChoice'
	| 'showEditReview'
	| 'showPopupMainBoardWriteThread'
	| 'showPopupReviewFull'
	| 'showPopupSerieBoardWriteThread'
	| 'writeThreadText'
	| 'showPopupWriteReview'
	| 'showReportReviewChoice'
	| 'showPopupCoinShop'
	| 'showPopupPaymentChoice'
	| 'showPopupVorlanPayment'
	| 'showTransaction'
	| 'showSeasonalPassChallengeInfo'
	| 'showPopupClaimVolumeReward'
	| 'showPopupAdaption'
	| 'showPopupAnnouncement'
	| 'showPopupEvent';

export type SeriePopupTab = 'overview' | 'info' | 'digital' | 'paper';

export type SeriePageTab = 'overview' | 'reading' | 'community';

/** Tab of a series' community section, and the post, comment or review to scroll to. */
export interface SerieTalk {
	tab: 'board' | 'reviews' | 'comments';
	threadId?: string;
	/** Scrolls to the replies instead of the post. */
	goToAnswers?: boolean;
	subthreadId?: string;
	discussionId?: string;
	discussionKind?: string;
	reviewId?: string;
	entityType?: string;
}

/** State of the page itself, which isn't affected by opening and closing popups. */
export interface PagePlace {
	communityCurrentTab?: string;
	purchaseCurrentTab?: string;
	activityLog?: 'public' | 'system';
	referralYear?: number;
	/** Displays the password form instead of the security menu. */
	passwordForm?: true;
	faqSelectedCategory?: string;
	/** ID of the open ticket. */
	ticket?: string;
	/** Displays all series of a row instead of the collection. */
	wholeRow?: true;
	calendarTab?: 'digital' | 'paper' | 'extra';
	serieTab?: SeriePageTab;
	serieFormat?: LibraryFormat;
	/** Number of the volume that is open in the series' reading tab. */
	serieVolume?: number;
	/** Target of a link to the series' community section. */
	serieTalk?: SerieTalk;
	/** True if the tab was opened from the overview tab, to which Back returns. */
	serieOverOverview?: true;
	/** Displays the user's comment form instead of the list of comments. */
	serieWriting?: true;
	/** Page to open after signing in; true for the previous history entry. */
	returnTo?: string | true;
	/** Path of the account page that this one has replaced. */
	before?: string;
	/** E-mail address of the account whose password is being reset. */
	resetFor?: string;
	/** Current step of an account form. Each step has a history entry. */
	step?: number;
	/** True if the offline page covered another page, which was lost in a reload. */
	coversPage?: true;
}

/** SvelteKit page state of a history entry. */
export interface PageState extends PopupState {
	place?: PagePlace;
}

/** Open popups and their parameters. */
interface PopupState extends Partial<Record<Flag, true>>, Partial<Record<Choice, string>> {
	currentPopupTab?: SeriePopupTab;

	/** New e-mail address that is waiting for its verification codes. */
	changeEmailTo?: string;
	imageGalleryData?: { images: string[]; position: number };
	/** ID of the discussion in the popup, or true if `popupCommentToVolumeData` contains the ID. */
	showPopupDiscussion?: true | string;
	popupCommentToVolumeData?: CommentTarget;
	popupThreadData?: ThreadTarget;
	writeThreadStep?: number;

	coinShopStep?: CoinShopStep;
	/** Undefined while the popup asks whether to change the period or the payment method. */
	manageSubscriptionStep?: 'changePeriod' | 'changeMethod';
	coinPackagesData?: UnpaidPurchase;
	/** Undefined for the tab with the challenges. */
	currentSeasonalPassTab?: 'reward' | 'faq';
}

/** Comment on a volume, and optionally the reply to scroll to. */
export interface CommentTarget {
	discussionId: string;
	discussionKind?: string;
	commentId: string;
	pathName?: string;
	subthreadId?: string;
}

/** Board post, and optionally the reply to scroll to. */
export interface ThreadTarget {
	threadId: string;
	discussion: { _id?: string; discussionId?: string; discussionKind?: string };
	/** Path name of the series, or `GENERAL_BOARD`. */
	pathName: string;
	subthreadId?: string;
}
