import { GENERAL_BOARD } from '#lib/core/config.ts';
import { openPopup } from '#lib/core/history/history.ts';
import type { Thread } from '#lib/core/records.ts';

/** Shows a post of a board with its answers, over whatever is open. */
export const openThread = (thread: Thread) =>
	openPopup('showPopupThreadFromMainBoard', true, {
		popupThreadData: {
			threadId: thread._id,
			discussion: { _id: thread.discussionId },
			pathName: thread.general ? GENERAL_BOARD : (thread.seriesPathName ?? '')
		}
	});
