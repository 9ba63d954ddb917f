/** Creates and edits board posts, comments on volumes and replies. */
import { get } from 'svelte/store';
import * as api from '#lib/core/api/community.ts';
import { convert } from '#lib/core/api/responses.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { postSanitizeOptions, sanitizeHtml } from '#lib/core/html.ts';
import { createOnce, type EndRequest } from '#lib/core/saving/create-once.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import type { Thread, ThreadContent } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { MAX_POST_MEDIA, plainText, takeVideos } from './post-html.ts';

/** Content of the rich-text editor. Both fields are empty if there is no text. */
export interface EditorContent {
	html: string;
	text: string;
}

export interface PendingAttachment {
	/** Data URL of a selected picture, or URL of an uploaded one. */
	src: string;
	name: string;
	/** Media type, only for selected pictures. */
	type?: string;
}

/** "ERROR_GONE": the post to edit, or the message to reply to, was deleted. */
export type PostingError = 'ERROR_MEDIA_LIMIT' | 'ERROR_GONE' | 'ERROR_GENERIC';

interface Post {
	discussionId: string;
	/** "thread" is a board post with title and tags; undefined is a comment on a volume. */
	type?: 'thread' | 'subthread';
	title?: string;
	message: EditorContent;
	/** Tag IDs. */
	tags?: string[];
	attachments?: readonly PendingAttachment[];
	asSpoiler?: boolean;
}

interface NewPost extends Post {
	/** For replies: ID of the thread. `respondsTo` is the ID of the message to reply to. */
	threadId?: string;
	respondsTo?: string;
}

interface ChangedPost extends Post {
	/** ID of the message to edit. Either `threadId` or `subthreadId` is set. */
	threadId?: string;
	subthreadId?: string;
}

type Content = Required<Omit<ThreadContent, 'title'>> & Pick<ThreadContent, 'title'>;

/** Endpoints for the replies of a thread. */
const repliesIn = ({ discussionId, threadId = '', respondsTo }: NewPost) => ({
	list: ({ direction, ...cursor }: EndRequest) =>
		api.getSubthreads({
			...cursor,
			sort: { field: 'createdAt', direction },
			filter: { threadId }
		}),
	save: (content: Content) =>
		api.createSubthread({
			...content,
			discussionId,
			threadId,
			...(respondsTo !== threadId && { respondsTo })
		})
});

/** Endpoints for board posts and comments on volumes. */
const threadsIn = ({ discussionId: entityId }: NewPost) => ({
	list: ({ direction, ...cursor }: EndRequest) =>
		api.getDiscussionThreads({ ...cursor, sort: { field: 'date', direction }, entityId }),
	save: (content: Content) => api.createThread({ ...content, entityId })
});

export async function createPost(post: NewPost): Promise<Thread | PostingError> {
	const words = contentOf(post);
	if (!words) return 'ERROR_MEDIA_LIMIT';
	const { discussionId, threadId = '', respondsTo, type } = post;
	const isReply = type === 'subthread';
	const { list, save } = isReply ? repliesIn(post) : threadsIn(post);
	const place = `${discussionId} ${isReply ? threadId : ''}`;
	const response = await createOnce<Content, Thread>('post', place, JSON.stringify(post), {
		list,
		prepare: () => withPictures(words, post),
		save: (content) => withMedia(content, save(content)),
		isIt: (entry, content) =>
			entry.user?._id === get(user)._id &&
			(entry.respondsTo?._id ?? threadId) === (respondsTo ?? threadId) &&
			essenceOf(entry) === essenceOf(content)
	});
	return outcomeOf(response, post);
}

export async function editPost(post: ChangedPost): Promise<Thread | PostingError> {
	const { discussionId, threadId = '', subthreadId = '', type } = post;
	const words = contentOf(post);
	if (!words) return 'ERROR_MEDIA_LIMIT';
	const content = await withPictures(words, post);
	if (!content) return 'ERROR_GENERIC';
	const { mentions, ...others } = content;
	const response = await withMedia(
		content,
		type === 'subthread'
			? api.editSubthread({ ...others, discussionId, subthreadId })
			: api.editThread({ ...others, mentions, entityId: discussionId, commentId: threadId })
	);
	return outcomeOf(response, post);
}

/** Returns the request body without pictures, or undefined if there are too many attachments. */
function contentOf(post: Post): Content | undefined {
	const { type, title = '', message, tags = [], attachments = [], asSpoiler } = post;
	const { html, videos, mentions } = takeVideos(message.html);
	if (videos.length + attachments.length > MAX_POST_MEDIA) return undefined;
	return {
		...(type !== 'subthread' && { title: type === 'thread' ? title : '' }),
		tags: type === 'thread' ? tags : [],
		text: sanitizeHtml(
			asSpoiler ? `<div class="ql-spoiler">${html}</div>` : html,
			// The editor creates no line breaks, but an edited post of another client may contain some.
			{ ...postSanitizeOptions, tags: [...postSanitizeOptions.tags, 'br'] }
		),
		mentions,
		attachments: videos.map((video) => ({ video }))
	};
}

/** Uploads the pictures. Returns undefined if an upload fails. */
async function withPictures(
	words: Content,
	{ discussionId, attachments = [] }: Post
): Promise<Content | undefined> {
	const media = [...words.attachments];
	for (const attachment of attachments) {
		const image = await store(attachment, discussionId);
		if (!image) return undefined;
		media.push({ image });
	}
	return { ...words, attachments: media };
}

/** Adds the attachments to the response, which may lack them. */
const withMedia = ({ attachments }: Content, call: Promise<ApiResult<Thread>>) =>
	convert(call, (post): Thread => ({ ...post, attachments }));

/** Normalises a message for comparison, because the service may format its HTML differently. */
const essenceOf = ({
	title = '',
	text = '',
	attachments = []
}: Pick<Partial<ThreadContent>, 'title' | 'text' | 'attachments'>) =>
	JSON.stringify([
		title.trim(),
		plainText(text),
		attachments.map(({ image, video }) => image ?? video)
	]);

function outcomeOf(response: ApiResult<Thread>, { discussionId }: Post): Thread | PostingError {
	if (!response.error) return { discussionId, ...response.data };
	return response.statusCode === 404 && isPermanentFailure(response)
		? 'ERROR_GONE'
		: 'ERROR_GENERIC';
}

/** Returns the URL of the uploaded picture, or undefined if the upload fails. */
async function store({ src, type }: PendingAttachment, discussionId: string) {
	if (isStored(src)) return src;
	// The random number avoids equal file names for posts sent within the same second.
	const name = `${Math.floor(Date.now() / 1000)}${crypto.getRandomValues(new Uint32Array(1))[0]}.png`;
	const picture = { src, name, type: type ?? 'image/png' };
	const address = await uploadFile(picture, false, `discussion/${discussionId}`);
	return isStored(address) ? address : undefined;
}
