/** Writing to the boards and under volumes. Nothing here shows anything. */
import { get } from 'svelte/store';
import * as api from '#lib/core/api/community.ts';
import { convert } from '#lib/core/api/answers.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { postSanitizeOptions, sanitizeHtml } from '#lib/core/html.ts';
import { once, type EndRequest } from '#lib/core/saving/once.ts';
import { isRefusal } from '#lib/core/saving/waiting.ts';
import type { Thread, ThreadContent } from '#lib/core/records.ts';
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

/** Gone is what it answers, or changes. */
export type PostingError = 'ERROR_MEDIA_LIMIT' | 'ERROR_GONE' | 'ERROR_GENERIC';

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

type Content = Required<ThreadContent>;

/** Where answers stand, and how one comes there. */
const answersIn = ({ discussionId, threadId = '', respondsTo }: NewPost) => ({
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

/** The same for what begins a thread. The service has another name for the same field here. */
const threadsIn = ({ discussionId: entityId }: NewPost) => ({
	list: ({ direction, ...cursor }: EndRequest) =>
		api.getDiscussionThreads({ ...cursor, sort: { field: 'date', direction }, entityId }),
	save: (content: Content) => api.createThread({ ...content, entityId })
});

export async function createPost(post: NewPost): Promise<Thread | PostingError> {
	const words = wordsOf(post);
	if (!words) return 'ERROR_MEDIA_LIMIT';
	const { discussionId, threadId = '', respondsTo, type } = post;
	const isAnswer = type === 'subthread';
	const { list, save } = isAnswer ? answersIn(post) : threadsIn(post);
	const place = `${discussionId} ${isAnswer ? threadId : ''}`;
	const answer = await once<Content, Thread>('post', place, JSON.stringify(post), {
		list,
		prepare: () => withPictures(words, post),
		save: (content) => withMedia(content, save(content)),
		isIt: (entry, content) =>
			entry.user?._id === get(user)._id &&
			(entry.respondsTo?._id ?? threadId) === (respondsTo ?? threadId) &&
			essenceOf(entry) === essenceOf(content)
	});
	return outcomeOf(answer, post);
}

export async function editPost(post: ChangedPost): Promise<Thread | PostingError> {
	const { discussionId, threadId = '', subthreadId = '', type } = post;
	const words = wordsOf(post);
	if (!words) return 'ERROR_MEDIA_LIMIT';
	const content = await withPictures(words, post);
	if (!content) return 'ERROR_GENERIC';
	const { mentions, ...others } = content;
	const answer = await withMedia(
		content,
		type === 'subthread'
			? api.editSubthread({ ...others, discussionId, subthreadId })
			: api.editThread({ ...others, mentions, entityId: discussionId, commentId: threadId })
	);
	return outcomeOf(answer, post);
}

/** What is sent of a post, with its videos alone; nothing when it has too many media. */
function wordsOf(post: Post): Content | undefined {
	const { type, title = '', message, tags = [], attachments = [], asSpoiler } = post;
	const { html, videos, mentions } = takeVideos(message.html);
	if (videos.length + attachments.length > MAX_POST_MEDIA) return undefined;
	return {
		title: type === 'thread' ? title : '',
		tags: type === 'thread' ? tags : [],
		text: sanitizeHtml(
			asSpoiler ? `<div class="ql-spoiler">${html}</div>` : html,
			postSanitizeOptions
		),
		mentions,
		attachments: videos.map((video) => ({ video }))
	};
}

/** Nothing when one of them couldn't be stored. */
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

/** The service's answer may leave them out. */
const withMedia = ({ attachments }: Content, call: Promise<ApiResult<Thread>>) =>
	convert(call, (post): Thread => ({ ...post, attachments }));

/** The service may write the markup of a text in another way. */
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

function outcomeOf(answer: ApiResult<Thread>, { discussionId }: Post): Thread | PostingError {
	if (!answer.error) return { discussionId, ...answer.data };
	return answer.statusCode === 404 && isRefusal(answer) ? 'ERROR_GONE' : 'ERROR_GENERIC';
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
