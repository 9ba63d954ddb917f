import { fromStore } from 'svelte/store';
import { PUBLIC_APP_STORE_ID } from '#lib/core/config.ts';
import type { PageState } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { openStoreListing } from '#lib/platform/store.ts';
import type { PopupFiles } from '#lib/kit/popups/load-popup.ts';

export interface HistoryPopup {
	files: PopupFiles;
	/** What the popup gets besides `isOpen`, renewed when the global values in it change. */
	props?: (state: PageState) => object;
}

interface ValuePopup {
	files: PopupFiles;
	open: { current: boolean };
	props?: () => object;
}

const coinShopSeriesList = fromStore(stores.coinShopSeriesList);
const coinShopOptions = fromStore(stores.coinShopOptions);
const coinShopMissingCoins = fromStore(stores.coinShopMissingCoins);
const newVersionAlert = fromStore(stores.newVersionAlert);
const rewardPopup = fromStore(stores.rewardPopup);
const purchaseResult = fromStore(stores.purchaseResult);

/** Open while the page state holds their key. Each closes itself by `closePopup(key)`. */
export const historyPopups: Partial<Record<keyof PageState, HistoryPopup>> = {
	showPopupLogin: { files: import.meta.glob('/src/lib/**/LoginPopup.svelte') },
	showNotification: { files: import.meta.glob('/src/lib/**/NotificationsPopup.svelte') },
	showPopupCoinShop: {
		files: import.meta.glob('/src/lib/**/CoinShopPopup.svelte'),
		props: () => ({ seriesList: coinShopSeriesList.current, ...coinShopOptions.current })
	},
	showPopupCoinPackages: {
		files: import.meta.glob('/src/lib/**/CoinPackagesPopup.svelte'),
		props: () => ({ data: coinShopMissingCoins.current })
	},
	showSerie: {
		files: import.meta.glob('/src/lib/**/PopupSerie.svelte'),
		props: ({ showSerie }) => ({ pathName: showSerie })
	},
	showPopupSeasonalPass: { files: import.meta.glob('/src/lib/**/SeasonalPassPopup.svelte') },
	showPopupDiscussion: { files: import.meta.glob('/src/lib/**/VolumeCommentsPopup.svelte') },
	showPopupThreadFromNotification: {
		files: import.meta.glob('/src/lib/**/BoardThreadPopup.svelte')
	},
	showImageGallery: { files: import.meta.glob('/src/lib/**/ImageGalleryPopup.svelte') }
};

/** Open while a global value says so. */
export const valuePopups: ValuePopup[] = [
	{
		files: import.meta.glob('/src/lib/**/NewVersionAlertPopup.svelte'),
		open: {
			get current() {
				return newVersionAlert.current.alertNewVersionPopupOpen;
			},
			set current(alertNewVersionPopupOpen) {
				newVersionAlert.current = { ...newVersionAlert.current, alertNewVersionPopupOpen };
			}
		},
		props: () => ({
			type: newVersionAlert.current.alertType,
			onUpdate: () => openStoreListing(PUBLIC_APP_STORE_ID)
		})
	},
	{
		files: import.meta.glob('/src/lib/**/CartShakeOverlay.svelte'),
		open: fromStore(stores.cartShake)
	},
	{
		files: import.meta.glob('/src/lib/**/PromoCoinRegistrationPopup.svelte'),
		open: fromStore(stores.rewardPopupOpen),
		props: () => ({ variant: rewardPopup.current.variant })
	},
	{
		files: import.meta.glob('/src/lib/**/SurveyPopup.svelte'),
		open: fromStore(stores.surveyPopupOpen)
	},
	{
		files: import.meta.glob('/src/lib/**/PurchaseResultPopup.svelte'),
		open: fromStore(stores.purchaseResultOpen),
		props: () => ({ transaction: purchaseResult.current.transaction })
	},
	{
		files: import.meta.glob('/src/lib/**/OperationWaitingPopup.svelte'),
		open: fromStore(stores.checkoutInProgress)
	}
];
