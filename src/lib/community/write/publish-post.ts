import dayjs from 'dayjs';
import { get } from 'svelte/store';
import { runFormAction } from '#lib/core/saving/actions.svelte.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Thread } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { emitPostChange } from '#lib/comics/talk/posts.ts';
import type { PostingError } from '#lib/comics/talk/posting.ts';

interface Publishing {
	/** Sends the message. Returns the complete record, including fields that the response lacks. */
	save: () => Promise<Thread | PostingError>;
	/** The message to edit; undefined for a new one. */
	before?: Thread;
}

const REASONS: Partial<Record<PostingError, string>> = {
	ERROR_MEDIA_LIMIT: 'ctx.discussion.error.media_limit_default',
	ERROR_GONE: 'ctx.discussion.gone'
};

/** Saves a message and notifies all lists. Shows an error message and returns undefined on failure. */
export async function publishPost({ save, before }: Publishing): Promise<Thread | undefined> {
	const response = await runFormAction({
		save: async () => asResponse(await save()),
		explain: ({ data }) => {
			const reason = REASONS[data as PostingError];
			return reason && get(t)(reason);
		}
	});
	if (!response) return undefined;
	const { _id = '', username, profileImage } = get(user);
	const writer = { ...response.data.user, _id, username, profileImage };
	const news = { ...(before ? editedFields(response.data) : response.data), user: writer };
	const post = { ...response.data, ...before, ...news };
	emitPostChange(post, before ? 'changed' : 'created', news);
	return post;
}

/** Removes fields that editing doesn't change, because the response may lack them. */
function editedFields(response: Thread): Partial<Thread> {
	const { reactions: _, userReaction: _own, totalSubthreads: _replies, ...others } = response;
	const { respondsTo: _quote, ...changes } = others;
	return { ...changes, lastEditDate: dayjs().format() };
}

const asResponse = (result: Thread | PostingError): ApiResult<Thread> =>
	typeof result === 'string'
		? { data: result, error: true, statusCode: 0 }
		: { data: result, error: false, statusCode: 200 };
