/*
 * Stores the volume and its series under the discussion's id before opening the popup, which gets
 * that id or, without one, `true`.
 */
import { openPopup } from '#lib/core/history/history.ts';
import { discussions } from '#lib/core/saving/cached-records.ts';
import type { ReaderSerie } from './types.ts';

/** Opens the comments on the current volume. */
export function openComments({ volume, info }: ReaderSerie): Promise<void> {
	const id = volume.discussion?._id;
	if (id) discussions.store(id, { volume, series: info }, performance.now());
	return openPopup('showPopupDiscussion', id ?? true);
}
