import { openPopup } from '#lib/core/history.ts';
import type { Challenge } from '#lib/core/records.ts';

/** By its id: the challenges of an event may have the codes of others. */
export const openChallengeInfo = ({ _id }: Challenge) =>
	openPopup('showSeasonalPassChallengeInfo', _id);
