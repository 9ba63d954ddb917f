import { closePopup, openPopup } from '#lib/core/history/history.ts';

/** Rewards and questions lie over the challenges: Back leads there. */
export const openPassTab = (tab: 'reward' | 'faq') => openPopup('currentSeasonalPassTab', tab);
export const leavePassTab = () => closePopup('currentSeasonalPassTab');
