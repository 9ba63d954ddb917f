import { fromStore } from 'svelte/store';
import { PUBLIC_APP_STORE_ID } from '#lib/core/config.ts';
import type { PopupName, PopupProps } from '#lib/core/history/popups.ts';
import type { PageState } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { openStoreListing } from '#lib/platform/store.ts';

/** Popup with a function that returns its props. They are updated when the stores used in it change. */
interface NamedPopup {
	name: PopupName;
	props?: (state: PageState) => object;
	/** The popup opens without an action of the user. */
	unasked?: true;
}

const popup = <Name extends PopupName>(
	name: Name,
	props?: (state: PageState) => PopupProps<Name>
): NamedPopup => ({ name, props });

const newVersionAlert = fromStore(stores.newVersionAlert);
const rewardPopup = fromStore(stores.rewardPopup);
const purchaseResult = fromStore(stores.purchaseResult);

/** Popups that are open while the page state contains their key. */
export const historyPopups = {
	showPopupLogin: popup('LoginPopup'),
	showNotification: popup('NotificationsPopup'),
	showPopupCoinShop: popup('CoinShopPopup'),
	showPopupCoinPackages: popup('CoinPackagesPopup', ({ coinPackagesData }) => ({
		data: coinPackagesData
	})),
	showSerie: popup('PopupSerie', ({ showSerie }) => ({ pathName: showSerie })),
	showReadHere: popup('ReadHerePopup'),
	showPopupLibraryCustomization: popup('LibraryCustomizationPopup'),
	showPopupLibraryStats: popup('LibraryStatsPopup'),
	showPopupLibraryStatus: popup('PopupInfoStatus'),
	showPopupLibraryTags: popup('LibraryTagsPopup'),
	showPopupCreatePlaylist: popup('PlaylistCreatePopup'),
	showPopupSeasonalPass: popup('SeasonalPassPopup'),
	showPopupDiscussion: popup('VolumeCommentsPopup'),
	showPopupThreadFromNotification: popup('BoardThreadPopup'),
	showPopupThreadFromMainBoard: popup('BoardThreadPopup'),
	showChangeEmail: popup('ChangeEmailPopup'),
	showChangePassword: popup('ChangePasswordPopup'),
	showDeleteAccount: popup('DeleteAccountPopup'),
	showImageGallery: popup('ImageGalleryPopup', ({ imageGalleryData }) => imageGalleryData ?? {})
} satisfies Partial<Record<keyof PageState, NamedPopup>>;

/** Popups that are open while a store has a certain value. */
export const valuePopups: (NamedPopup & { open: { current: boolean } })[] = [
	{
		...popup('NewVersionAlertPopup', () => ({
			type: newVersionAlert.current.alertType,
			onUpdate: () => openStoreListing(PUBLIC_APP_STORE_ID)
		})),
		open: {
			get current() {
				return newVersionAlert.current.alertNewVersionPopupOpen;
			},
			set current(alertNewVersionPopupOpen) {
				newVersionAlert.current = { ...newVersionAlert.current, alertNewVersionPopupOpen };
			}
		}
	},
	{ ...popup('CartShakeOverlay'), open: fromStore(stores.cartShake), unasked: true },
	{
		...popup('PromoCoinRegistrationPopup', () => ({ variant: rewardPopup.current.variant })),
		open: fromStore(stores.rewardPopupOpen),
		unasked: true
	},
	{ ...popup('SurveyPopup'), open: fromStore(stores.surveyPopupOpen) },
	{
		...popup('PurchaseResultPopup', () => ({ transaction: purchaseResult.current.transaction })),
		open: fromStore(stores.purchaseResultOpen)
	},
	{ ...popup('OperationWaitingPopup'), open: fromStore(stores.checkoutInProgress) }
];
