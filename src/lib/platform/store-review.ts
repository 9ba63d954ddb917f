import { registerPlugin } from '@capacitor/core';

const InAppReview = registerPlugin<{ requestReview: () => Promise<void> }>('InAppReview');

/** The phone's own request to rate the app; the phone decides whether it shows. */
export const askStoreReview = () => InAppReview.requestReview().catch(() => {});
