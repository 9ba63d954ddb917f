import type { LibraryFormat } from './library.ts';
import type { CoinShopStep, UnpaidPurchase } from './shop.ts';

/** Keys that open a popup, or mark something as open, by being there. */
type Flag =
	// Shell
	| 'showPopupLogin'
	| 'showNotification'
	| 'showNewUpdatePopupOpen'
	| 'userMenuOpen'
	| 'showLogout'
	| 'showImageGallery'
	// Series and catalogue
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
	// Library and downloads
	| 'showPopupLibraryCustomization'
	| 'showPopupLibraryStats'
	| 'showPopupLibraryStatus'
	| 'showPopupLibraryTags'
	| 'downloadDeleteAllChapterForSerie'
	| 'downloadMultipleDeleteSelection'
	// Community
	| 'showPopupDashboardFilter'
	| 'showPopupSearchSerie'
	| 'showPopupSerieRating'
	| 'showPopupSerieRatingRemove'
	| 'showPopupThreadFromMainBoard'
	| 'showPopupThreadFromNotification'
	| 'showPopupWriteThread'
	| 'showReviewEditConfirmExit'
	| 'showReviewGuide'
	// Profiles and playlists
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
	// Settings
	| 'showChangeEmail'
	| 'showChangePassword'
	| 'showDeleteAccount'
	// Shop, seasonal pass and calendar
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

/** Keys whose text tells which thing is open, or which tab. */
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

/** A tab of a series' community, and the post, comment or review to show in it. */
export interface SerieTalk {
	tab: 'board' | 'reviews' | 'comments';
	threadId?: string;
	/** Shows the answers to the post, not the post itself. */
	goToAnswers?: boolean;
	subthreadId?: string;
	discussionId?: string;
	discussionKind?: string;
	reviewId?: string;
	entityType?: string;
}

/** What a page keeps of itself in its history entry; it stays below whatever popups open. */
export interface PagePlace {
	communityCurrentTab?: string;
	purchaseCurrentTab?: string;
	activityLog?: 'public' | 'system';
	referralYear?: number;
	/** The form, in place of the choice that leads to it. */
	passwordForm?: true;
	faqSelectedCategory?: string;
	/** The one that is open in place of their list. */
	ticket?: string;
	/** All series of a row, in place of the collection's rows. */
	wholeRow?: true;
	calendarTab?: 'digital' | 'paper' | 'extra';
	serieTab?: SeriePageTab;
	serieFormat?: LibraryFormat;
	/** What is open in place of the tab's own content. */
	serieVolume?: number;
	/** What a link to the series' community leads to. */
	serieTalk?: SerieTalk;
	/** The overview led there, and Back leads to it again. */
	serieOverOverview?: true;
	/** The user writes about the series, in place of what others say. */
	serieWriting?: true;
	/** The page that a sign-in leads back to; true for the one below, as it was left. */
	returnTo?: string | true;
	/** The account page that this one has taken the place of. */
	before?: string;
	/** Whose password is to be replaced: its owner looks for the mailed code. */
	resetFor?: string;
	/** How far the user is in an account page that has steps, and how many entries it takes. */
	step?: number;
	/** It lay over the page below, which a reload has ended. */
	coversPage?: true;
}

/** What a history entry holds besides its address. */
export interface PageState extends PopupState {
	place?: PagePlace;
}

/** The popups of an entry, and what they read. */
interface PopupState extends Partial<Record<Flag, true>>, Partial<Record<Choice, string>> {
	currentPopupTab?: SeriePopupTab;

	/** The address to which the account moves, once the codes that were mailed are typed. */
	changeEmailTo?: string;
	imageGalleryData?: { images: string[]; position: number };
	/** True, or the discussion's id. */
	showPopupDiscussion?: true | string;
	popupCommentToVolumeData?: CommentTarget;
	popupThreadData?: ThreadTarget;
	writeThreadStep?: number;

	coinShopStep?: CoinShopStep;
	/** The choice without it. */
	manageSubscriptionStep?: 'changePeriod' | 'changeMethod';
	coinPackagesData?: UnpaidPurchase;
	/** The challenges without it. */
	currentSeasonalPassTab?: 'reward' | 'faq';
}

/** A comment on a volume, and the answer to show in it. */
export interface CommentTarget {
	discussionId: string;
	discussionKind?: string;
	commentId: string;
	pathName?: string;
	subthreadId?: string;
}

/** A post of a board, and the answer to show in it. */
export interface ThreadTarget {
	threadId: string;
	discussion: { _id?: string; discussionId?: string; discussionKind?: string };
	/** `GENERAL_BOARD` for the general board. */
	pathName: string;
	subthreadId?: string;
}
