import dayjs from 'dayjs';
import { get } from 'svelte/store';
import { attempt } from '#lib/core/act.svelte.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { tell } from '#lib/core/changes.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { Thread } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import type { PostingError } from '#lib/comics/talk/posting.ts';

interface Publishing {
	/** Sends it, and answers the record with whatever the service leaves out. */
	save: () => Promise<Thread | PostingError>;
	/** The post that is changed; without it, this is a new one. */
	before?: Thread;
}

/**
 * Sends what the user has written and tells every screen, once the service has it. Without success
 * the user is told, and the answer is nothing.
 */
export async function publishPost({ save, before }: Publishing): Promise<Thread | undefined> {
	const answer = await attempt({
		save: async () => asAnswer(await save()),
		explain: ({ data }) =>
			data === 'ERROR_MEDIA_LIMIT' ? get(t)('ctx.discussion.error.media_limit_default') : undefined
	});
	if (!answer) return undefined;
	const { _id = '', username, profileImage } = get(user);
	const post = {
		...before,
		...answer.data,
		...(before && { ...untouchedOf(before), lastEditDate: dayjs().format() }),
		user: { ...answer.data.user, _id, username, profileImage }
	};
	tell('post', { post, change: before ? 'changed' : 'created' });
	return post;
}

/** No change touches these, and the service may leave them out of its answer. */
const untouchedOf = ({ reactions, userReaction, totalSubthreads, respondsTo }: Thread) => ({
	reactions,
	userReaction,
	totalSubthreads,
	respondsTo
});

const asAnswer = (result: Thread | PostingError): ApiResult<Thread> =>
	typeof result === 'string'
		? { data: result, error: true, statusCode: 0 }
		: { data: result, error: false, statusCode: 200 };
