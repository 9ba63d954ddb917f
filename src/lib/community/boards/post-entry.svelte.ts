import { convert } from '#lib/core/api/answers.ts';
import { getSerieDiscussion } from '#lib/core/api/community.ts';
import { GENERAL_BOARD_DISCUSSION_ID } from '#lib/core/config.ts';
import { draftOf, nextDraftOf, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { postNow } from '#lib/core/saving/records-now.ts';
import type { Thread, ThreadTag } from '#lib/core/records.ts';
import { createPost, editPost } from '#lib/comics/talk/posting.ts';
import { askPost } from '#lib/comics/talk/posts.ts';
import { publishPost } from '../write/publish-post.ts';
import { NO_WORDS, wordsOf, type Words } from '../write/stored-words.ts';
import { errorsOf, type PostErrors } from './post-errors.ts';

interface Fields extends Words {
	title: string;
	tags: ThreadTag[];
}

const BLANK: Fields = { ...NO_WORDS, title: '', tags: [] };

function fieldsOf(post: Thread): Fields {
	const { title = '', tags = [] } = post;
	return { ...wordsOf(post), title, tags };
}

interface Board {
	/** The one whose board it is; none has the general one. */
	serie?: { pathName: string };
	takesMedia: boolean;
}

/** Tags of older posts have ids of their own. */
const isSame = (one: ThreadTag, other: ThreadTag) =>
	one.name === other.name && one.color === other.color;
const idsOf = (chosen: readonly ThreadTag[], boardTags: readonly ThreadTag[]) =>
	boardTags.filter((tag) => chosen.some((one) => isSame(one, tag))).map(({ _id }) => _id);

/** A post as it is written, or changed. What isn't sent yet is there again the next time. */
export class PostEntry {
	readonly draft: Draft<Fields>;
	readonly post?: Thread;
	errors = $state<PostErrors>({});

	/** `place` names the board that a new post is for; one text follows its writer's choice of board. */
	constructor(listed?: Thread, place = '') {
		this.post = listed && postNow(listed);
		this.draft = listed
			? draftOf(`change ${listed._id}`, () => fieldsOf(postNow(listed)))
			: nextDraftOf(`post ${place}`, BLANK);
	}

	hasTag = (tag: ThreadTag) => this.draft.fields.tags.some((one) => isSame(one, tag));

	toggleTag(tag: ThreadTag): void {
		const { fields } = this.draft;
		const others = fields.tags.filter((one) => !isSame(one, tag));
		fields.tags = others.length < fields.tags.length ? others : [...fields.tags, tag];
		this.errors.tags = undefined;
	}

	/** True once the service has it. */
	async send(boardTags: readonly ThreadTag[], { serie, takesMedia }: Board): Promise<boolean> {
		const { title, content, tags } = this.draft.fields;
		this.errors = errorsOf(title, content, idsOf(tags, boardTags).length);
		if (Object.keys(this.errors).length > 0) return false;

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
			? this.draft.sendChanges(() => convert(askPost(post), fieldsOf), publish)
			: this.draft.send(publish));
		return sent !== undefined;
	}
}

async function discussionOf(serie?: { pathName: string }): Promise<string | undefined> {
	if (!serie) return GENERAL_BOARD_DISCUSSION_ID;
	const board = await getSerieDiscussion(serie.pathName);
	return board.error ? undefined : board.data._id;
}
