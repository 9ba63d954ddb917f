import { closePopup, openPopup } from '#lib/core/history/history.ts';

/**
 * The rewards and FAQ tabs are history entries over the challenges, so that Back returns to the
 * challenges.
 */
export const openPassTab = (tab: 'reward' | 'faq') => openPopup('currentSeasonalPassTab', tab);
export const leavePassTab = () => closePopup('currentSeasonalPassTab');
