import { get } from 'svelte/store';
import { convert } from '#lib/core/api/responses.ts';
import { getSerieDiscussion } from '#lib/core/api/community.ts';
import { GENERAL_BOARD_DISCUSSION_ID } from '#lib/core/config.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { openDraft, nextDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { cachedPost } from '#lib/core/saving/cached-records.ts';
import type { Thread, ThreadTag } from '#lib/core/records.ts';
import { createPost, editPost } from '#lib/comics/talk/posting.ts';
import { loadPost } from '#lib/comics/talk/posts.ts';
import { publishPost } from '../write/publish-post.ts';
import { EMPTY_MESSAGE, messageContent, type MessageContent } from '../write/message-content.ts';
import { errorsOf, type PostErrors } from './post-errors.ts';

interface Fields extends MessageContent {
	title: string;
	tags: ThreadTag[];
}

const BLANK: Fields = { ...EMPTY_MESSAGE, title: '', tags: [] };

function fieldsOf(post: Thread): Fields {
	const { title = '', tags = [] } = post;
	return { ...messageContent(post), title, tags };
}

interface Board {
	/** Series to which the board belongs; undefined for the general board. */
	serie?: { pathName: string };
	takesMedia: boolean;
}

/** Compares names and colours, because tags in older posts have different IDs. */
const isSame = (one: ThreadTag, other: ThreadTag) =>
	one.name === other.name && one.color === other.color;
const idsOf = (chosen: readonly ThreadTag[], boardTags: readonly ThreadTag[]) =>
	boardTags.filter((tag) => chosen.some((one) => isSame(one, tag))).map(({ _id }) => _id);

/** Form for creating or editing a post. Its input is kept as a draft. */
export class PostEntry {
	readonly draft: Draft<Fields>;
	readonly post?: Thread;
	errors = $state<PostErrors>({});

	/**
	 * `place` identifies the board of a new post. If the user can select the board, there is one draft for
	 * all boards.
	 */
	constructor(listed?: Thread, place = '') {
		this.post = listed && cachedPost(listed);
		this.draft = listed
			? openDraft(`change ${listed._id}`, () => fieldsOf(cachedPost(listed)))
			: nextDraft(`post ${place}`, BLANK);
	}

	hasTag = (tag: ThreadTag) => this.draft.fields.tags.some((one) => isSame(one, tag));

	toggleTag(tag: ThreadTag): void {
		const { fields } = this.draft;
		const others = fields.tags.filter((one) => !isSame(one, tag));
		fields.tags = others.length < fields.tags.length ? others : [...fields.tags, tag];
		this.errors.tags = undefined;
	}

	/** Returns whether the post was saved. */
	async send(boardTags: readonly ThreadTag[], { serie, takesMedia }: Board): Promise<boolean> {
		const { title, content, tags } = this.draft.fields;
		this.errors = errorsOf(title, content, idsOf(tags, boardTags).length);
		if (Object.keys(this.errors).length > 0) {
			showNotice(get(t)('common.form_error'));
			return false;
		}

		const { post } = this;
		const publish = (fields: Fields) =>
			publishPost({
				before: post,
				save: async () => {
					const discussionId = post?.discussionId ?? (await discussionOf(serie));
					if (!discussionId) return 'ERROR_GENERIC';
					const { title, content: message, asSpoiler } = fields;
					const tags = idsOf(fields.tags, boardTags);
					const attachments = takesMedia ? fields.attachments : [];
					const entry = { discussionId, title, message, tags, asSpoiler, attachments };
					if (post) return editPost({ ...entry, type: 'thread', threadId: post._id });
					const created = await createPost({ ...entry, type: 'thread' });
					return typeof created === 'string'
						? created
						: { general: !serie, seriesPathName: serie?.pathName, ...created };
				}
			});
		const sent = await (post
			? this.draft.sendChanges(() => convert(loadPost(post), fieldsOf), publish)
			: this.draft.send(publish));
		return sent !== undefined;
	}
}

async function discussionOf(serie?: { pathName: string }): Promise<string | undefined> {
	if (!serie) return GENERAL_BOARD_DISCUSSION_ID;
	const board = await getSerieDiscussion(serie.pathName);
	return board.error ? undefined : board.data._id;
}
