import { getSerieDiscussion } from '#lib/core/api/community.ts';
import { isRunning } from '#lib/core/act.svelte.ts';
import { GENERAL_BOARD_DISCUSSION_ID } from '#lib/core/config.ts';
import { draftOf, type Draft } from '#lib/core/drafts.svelte.ts';
import { sanitizeHtml } from '#lib/core/html.ts';
import type { Thread, ThreadTag } from '#lib/core/records.ts';
import { editSanitizeOptions, isSpoiler, plainText } from '#lib/comics/talk/post-html.ts';
import {
	createPost,
	editPost,
	type EditorContent,
	type PendingAttachment
} from '#lib/comics/talk/posting.ts';
import { publishPost } from '../write/publish-post.ts';
import { errorsOf, type PostErrors } from './post-errors.ts';

interface Fields {
	title: string;
	content: EditorContent;
	asSpoiler: boolean;
	attachments: PendingAttachment[];
	tags: ThreadTag[];
}

const BLANK: Fields = {
	title: '',
	content: { html: '', text: '' },
	asSpoiler: false,
	attachments: [],
	tags: []
};

/** Tags of older posts have ids of their own. */
const isSame = (one: ThreadTag, other: ThreadTag) =>
	one.name === other.name && one.color === other.color;

/** A post as it is written, or changed. What isn't sent yet is there again the next time. */
export class PostEntry {
	readonly draft: Draft<Fields>;
	readonly post?: Thread;
	errors = $state.raw<PostErrors>({});
	readonly #key: string;
	/** What a post had before it was changed. */
	#stored: Fields | undefined;

	/** `place` names the board that a new post is for; one text follows its writer's choice of board. */
	constructor(post?: Thread, place = '') {
		this.post = post;
		this.#key = post ? `change ${post._id}` : `post ${place}`;
		this.draft = draftOf(this.#key, BLANK);
		if (post) void this.#fill(post);
	}

	get sending(): boolean {
		return isRunning(this.#key);
	}

	async #fill(post: Thread): Promise<void> {
		await this.draft.ready;
		const html = sanitizeHtml(post.text, editSanitizeOptions({ msgToEdit: post }));
		this.#stored = {
			title: post.title ?? '',
			content: { html, text: plainText(html) },
			asSpoiler: isSpoiler(post),
			attachments: (post.attachments ?? []).flatMap(({ image }) =>
				image ? [{ src: image, name: image }] : []
			),
			tags: post.tags ?? []
		};
		if (this.draft.empty) Object.assign(this.draft.fields, structuredClone(this.#stored));
	}

	hasTag = (tag: ThreadTag) => this.draft.fields.tags.some((one) => isSame(one, tag));

	toggleTag(tag: ThreadTag): void {
		const { fields } = this.draft;
		const others = fields.tags.filter((one) => !isSame(one, tag));
		fields.tags = others.length < fields.tags.length ? others : [...fields.tags, tag];
	}

	/** True once the service has it. `serie` is the one whose board gets it; none is the general one. */
	async send(boardTags: readonly ThreadTag[], serie?: { pathName: string }): Promise<boolean> {
		const { title, content, asSpoiler, attachments } = $state.snapshot(this.draft.fields);
		const tags = boardTags.filter(this.hasTag).map(({ _id }) => _id);
		this.errors = errorsOf(title, content, tags.length);
		if (Object.keys(this.errors).length > 0) return false;

		const { post } = this;
		const entry = {
			type: 'thread',
			title,
			message: content,
			tags,
			asSpoiler,
			attachments
		} as const;
		const sent = await publishPost(this.#key, {
			before: post,
			save: async () => {
				const discussionId = post?.discussionId ?? (await discussionOf(serie));
				if (!discussionId) return 'ERROR_GENERIC';
				if (post) return editPost({ ...entry, discussionId, threadId: post._id });
				const created = await createPost({ ...entry, discussionId });
				return typeof created === 'string'
					? created
					: { general: !serie, seriesPathName: serie?.pathName, ...created };
			}
		});
		if (sent) this.draft.forget();
		return sent !== undefined;
	}

	/** Lets go of a change that changes nothing, or it would hide what is changed elsewhere. */
	leave(): void {
		if (JSON.stringify(this.draft.fields) === JSON.stringify(this.#stored)) this.draft.forget();
	}
}

async function discussionOf(serie?: { pathName: string }): Promise<string | undefined> {
	if (!serie) return GENERAL_BOARD_DISCUSSION_ID;
	const board = await getSerieDiscussion(serie.pathName);
	return board.error ? undefined : board.data._id;
}
