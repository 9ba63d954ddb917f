import { GENERAL_BOARD } from '#lib/core/config.ts';
import { openPopup } from '#lib/core/history/history.ts';
import type { Thread } from '#lib/core/records.ts';

/** Opens a board post with its replies in a popup. */
export const openThread = (thread: Thread) =>
	openPopup('showPopupThreadFromMainBoard', true, {
		popupThreadData: {
			threadId: thread._id,
			discussion: { _id: thread.discussionId },
			pathName: thread.general ? GENERAL_BOARD : (thread.seriesPathName ?? '')
		}
	});
