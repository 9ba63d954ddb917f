/** Writing to the boards and under volumes. Nothing here shows anything. */
import { get } from 'svelte/store';
import * as api from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { postSanitizeOptions, sanitizeHtml } from '#lib/core/html.ts';
import { once } from '#lib/core/saving/once.ts';
import type { Thread, ThreadAttachment, ThreadContent } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { MAX_POST_MEDIA, plainText, takeVideos } from './post-html.ts';

/** What a rich-text editor holds. Both are empty when nothing is written. */
export interface EditorContent {
	html: string;
	text: string;
}

export interface PendingAttachment {
	/** A picked picture as a data address, or the address of one that is stored already. */
	src: string;
	name: string;
	/** Only of picked ones. */
	type?: string;
}

export type PostingError = 'ERROR_MEDIA_LIMIT' | 'ERROR_GENERIC';

interface Post {
	discussionId: string;
	/** "thread" carries title and tags; comments on volumes have neither, nor this word. */
	type?: 'thread' | 'subthread';
	title?: string;
	message: EditorContent;
	/** Ids. */
	tags?: string[];
	attachments?: readonly PendingAttachment[];
	asSpoiler?: boolean;
}

interface NewPost extends Post {
	/** Of an answer: the thread, and which message there it answers. */
	threadId?: string;
	respondsTo?: string;
}

interface ChangedPost extends Post {
	/** The one of these that is changed. */
	threadId?: string;
	subthreadId?: string;
}

/** The service has two names for the same field. */
const newest = (field: string) => ({ limit: 5, sort: { field, direction: 'desc' as const } });

export function createPost(post: NewPost): Promise<Thread | PostingError> {
	const { discussionId, threadId = '', respondsTo, type } = post;
	const isAnswer = type === 'subthread';
	return send(post, (content) =>
		once('post', `${discussionId} ${isAnswer ? threadId : ''}`, content.text, {
			save: () =>
				isAnswer
					? api.createSubthread({
							...content,
							discussionId,
							threadId,
							...(respondsTo !== threadId && { respondsTo })
						})
					: api.createThread({ ...content, entityId: discussionId }),
			latest: () =>
				isAnswer
					? api.getSubthreads({ ...newest('createdAt'), filter: { threadId } })
					: api.getDiscussionThreads({ ...newest('date'), entityId: discussionId }),
			isIt: ({ user: writer, text = '' }) =>
				writer?._id === get(user)._id && plainText(text) === plainText(content.text)
		})
	);
}

export function editPost(post: ChangedPost): Promise<Thread | PostingError> {
	const { discussionId, threadId = '', subthreadId = '', type } = post;
	return send(post, ({ mentions, ...content }) =>
		type === 'subthread'
			? api.editSubthread({ ...content, discussionId, subthreadId })
			: api.editThread({ ...content, mentions, entityId: discussionId, commentId: threadId })
	);
}

async function send(
	{ discussionId, type, title = '', message, tags = [], attachments = [], asSpoiler }: Post,
	save: (content: Required<ThreadContent>) => Promise<ApiResult<Thread>>
): Promise<Thread | PostingError> {
	const { html, videos, mentions } = takeVideos(message.html);
	if (videos.length + attachments.length > MAX_POST_MEDIA) return 'ERROR_MEDIA_LIMIT';

	const media: ThreadAttachment[] = videos.map((video) => ({ video }));
	for (const attachment of attachments) {
		const image = await store(attachment, discussionId);
		if (!image) return 'ERROR_GENERIC';
		media.push({ image });
	}
	const answer = await save({
		title: type === 'thread' ? title : '',
		tags: type === 'thread' ? tags : [],
		text: sanitizeHtml(
			asSpoiler ? `<div class="ql-spoiler">${html}</div>` : html,
			postSanitizeOptions
		),
		mentions,
		attachments: media
	});
	return answer.error ? 'ERROR_GENERIC' : { discussionId, ...answer.data, attachments: media };
}

/** The picture's address, or nothing when it couldn't be stored. */
async function store({ src, type }: PendingAttachment, discussionId: string) {
	if (isStored(src)) return src;
	// Two posts of one second must not share a name.
	const name = `${Math.floor(Date.now() / 1000)}${crypto.getRandomValues(new Uint32Array(1))[0]}.png`;
	const picture = { src, name, type: type ?? 'image/png' };
	const address = await uploadFile(picture, false, `discussion/${discussionId}`);
	return isStored(address) ? address : undefined;
}
