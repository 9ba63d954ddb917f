/** Table of all popups that can be opened from other features. Add new ones here. */
import {
	loadPopup,
	setPopups,
	type PopupLoader,
	type PropsByName
} from '#lib/core/history/popups.ts';

/**
 * Also loads the popups that display a payment's progress and result, because later their files may be
 * unavailable: a new deployment removes the files of the old build, and the device may go offline.
 */
async function withPaymentPopups<Popup>(popup: Promise<Popup>): Promise<Popup> {
	const [loaded] = await Promise.all([
		popup,
		loadPopup('OperationWaitingPopup'),
		loadPopup('PurchaseResultPopup')
	]);
	return loaded;
}

const popups = {
	LoginPopup: () => import('#lib/accounts/login/LoginPopup.svelte'),
	UserMenuPopup: () => import('#lib/shell/frame/UserMenuPopup.svelte'),
	NotificationsPopup: () => import('#lib/shell/notifications/NotificationsPopup.svelte'),
	NewVersionAlertPopup: () => import('#lib/shell/frame/NewVersionAlertPopup.svelte'),
	NewUpdatePopupWrapper: () => import('#lib/settings/updates/NewUpdatePopupWrapper.svelte'),
	ImageGalleryPopup: () => import('#lib/shell/frame/ImageGalleryPopup.svelte'),

	PopupSerie: () => import('#lib/serie/popup/PopupSerie.svelte'),
	EditionGalleryPopup: () => import('#lib/serie/volumes/gallery/EditionGalleryPopup.svelte'),
	ReadHerePopup: () => import('#lib/comics/chapters/ReadHerePopup.svelte'),
	AddToLibraryPopup: () => import('#lib/library/AddToLibraryPopup.svelte'),
	LibraryCustomizationPopup: () => import('#lib/library/header/LibraryCustomizationPopup.svelte'),
	LibraryStatsPopup: () => import('#lib/library/header/LibraryStatsPopup.svelte'),
	LibraryTagsPopup: () => import('#lib/library/header/LibraryTagsPopup.svelte'),
	PopupInfoStatus: () => import('#lib/library/header/PopupInfoStatus.svelte'),
	SerieSharePopup: () => import('#lib/community/share/SerieSharePopup.svelte'),
	AddToPlaylistPopup: () => import('#lib/playlists/making/AddToPlaylistPopup.svelte'),
	PlaylistCreatePopup: () => import('#lib/playlists/making/PlaylistCreatePopup.svelte'),
	RecommendSeriesPopup: () => import('#lib/serie/related/RecommendSeriesPopup.svelte'),

	SerieReviewsPopup: () => import('#lib/community/reviews/SerieReviewsPopup.svelte'),
	SerieBoardPopup: () => import('#lib/community/boards/SerieBoardPopup.svelte'),
	ReviewFullPopup: () => import('#lib/community/reviews/ReviewFullPopup.svelte'),
	CommentReactionsPopup: () => import('#lib/community/cards/CommentReactionsPopup.svelte'),
	CommentSharePopup: () => import('#lib/community/share/CommentSharePopup.svelte'),
	VolumeCommentsPopup: () => import('#lib/community/volumes/VolumeCommentsPopup.svelte'),
	BoardThreadPopup: () => import('#lib/community/thread/BoardThreadPopup.svelte'),
	PostEditorPopup: () => import('#lib/community/boards/PostEditorPopup.svelte'),

	CoinShopPopup: () => withPaymentPopups(import('#lib/shop/coin-shop/CoinShopPopup.svelte')),
	CoinPackagesPopup: () => withPaymentPopups(import('#lib/shop/coins/CoinPackagesPopup.svelte')),
	BuyVolumePopup: () => import('#lib/shop/coin-shop/BuyVolumePopup.svelte'),
	PurchaseResultPopup: () => import('#lib/shop/checkout/PurchaseResultPopup.svelte'),
	OperationWaitingPopup: () => import('#lib/shop/checkout/OperationWaitingPopup.svelte'),
	PopupTransaction: () => import('#lib/shop/payments/PopupTransaction.svelte'),
	CartShakeOverlay: () => import('#lib/shell/frame/CartShakeOverlay.svelte'),

	ChangeEmailPopup: () => import('#lib/settings/account/email/ChangeEmailPopup.svelte'),
	ChangePasswordPopup: () => import('#lib/settings/account/password/ChangePasswordPopup.svelte'),
	DeleteAccountPopup: () => import('#lib/settings/account/deletion/DeleteAccountPopup.svelte'),

	TermsPopup: () => import('#lib/support/documents/TermsPopup.svelte'),

	SeasonalPassPopup: () => import('#lib/season-pass/SeasonalPassPopup.svelte'),
	SurveyPopup: () => import('#lib/promotions/SurveyPopup.svelte'),
	PromoCoinRegistrationPopup: () => import('#lib/welcome/gift/PromoCoinRegistrationPopup.svelte')
} satisfies Record<string, PopupLoader>;

type Table = PropsByName<typeof popups>;

declare module '#lib/core/history/popups.ts' {
	// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- fills the one declared there
	interface Popups extends Table {}
}

setPopups(popups);
