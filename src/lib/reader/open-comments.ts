import { openPopup } from '#lib/core/history.ts';
import type { ReaderSerie } from './reader.svelte.ts';

/** Shows what others say of the volume being read. */
export const openComments = ({ volume, info }: ReaderSerie) =>
	openPopup('showPopupDiscussion', true, {
		discussionVolume: { ...volume, discussion: volume.discussion?._id },
		discussionSerie: info
	});
