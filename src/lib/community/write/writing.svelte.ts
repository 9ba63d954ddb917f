import { getContext, onMount, setContext } from 'svelte';
import { convert } from '#lib/core/api/answers.ts';
import { onChange } from '#lib/core/saving/changes.ts';
import { draftOf, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { postNow, posts } from '#lib/core/saving/records-now.ts';
import type { QuotedAnswer, Thread } from '#lib/core/records.ts';
import { markupOf, MAX_POST_MEDIA } from '#lib/comics/talk/post-html.ts';
import { createPost, editPost } from '#lib/comics/talk/posting.ts';
import { askPost, tellPost } from '#lib/comics/talk/posts.ts';
import { bringIntoView } from '../thread/point-out.ts';
import { publishPost } from './publish-post.ts';
import { NO_WORDS, wordsOf, type Words } from './stored-words.ts';

/** Where a composer writes. */
export interface Place {
	discussionId: string;
	/** Every new message is an answer in this thread; without it, a thread of its own. */
	threadId?: string;
}

/** The message that is answered, as it is quoted. */
export interface Quote extends QuotedAnswer {
	/** The thread that it stands in. */
	threadId: string;
}

interface Message extends Words {
	respondingTo: Quote | null;
}

/**
 * What the user writes under one discussion: a new message, which may answer another one, or a change
 * of an own one. Each is a draft of its own, so that beginning one costs nothing of the other.
 */
export class Writing {
	readonly #place: () => Place;
	readonly #message: Draft<Message>;
	#change = $state.raw<Draft<Message>>();
	/** The own message that is being changed. */
	editing = $state.raw<Thread>();
	/** The new message that the service has just got: whoever wrote it wants to see it. */
	sent = $state.raw<Thread>();
	/** Counts the times when the text should get the cursor. */
	calls = $state(0);
	/** The user has turned to another message since they sent the last one, which takes a while. */
	hasGoneOn = false;

	/** `id` names the thread or the discussion; the place may become known later. */
	constructor(id: string, place: () => Place) {
		this.#place = place;
		this.#message = draftOf<Message>(`message ${id}`, { ...NO_WORDS, respondingTo: null });
	}

	get draft(): Draft<Message> {
		return this.#change ?? this.#message;
	}

	get media(): number {
		const { content, attachments } = this.draft.fields;
		return (content.html.match(/<iframe/g)?.length ?? 0) + attachments.length;
	}

	get ready(): boolean {
		const { html, text } = this.draft.fields.content;
		const isBlank = text.trim() === '' && !html.includes('<iframe');
		return !isBlank && this.media <= MAX_POST_MEDIA;
	}

	respond(message: Thread): void {
		this.#leaveChange();
		const { _id, thread, text, hide, user } = message;
		this.#message.fields.respondingTo = {
			_id,
			threadId: thread ?? _id,
			userId: user?._id,
			username: user?.username,
			profileImage: user?.profileImage,
			body: hide ? '' : text
		};
		this.#call();
	}

	/** What was changed of it before, and not sent, is there again. */
	edit(message: Thread): void {
		this.#change = draftOf(`change ${message._id}`, () => messageOf(postNow(message)));
		this.editing = message;
		this.#call();
	}

	#call(): void {
		this.hasGoneOn = true;
		this.calls++;
	}

	/** Leads the user to the message that was sent, once it has been drawn; its button has gone. */
	showSent = (card: HTMLElement): void => {
		this.sent = undefined;
		if (this.hasGoneOn) return;
		if (!this.ready) card.focus({ preventScroll: true });
		bringIntoView(card);
	};

	/** The message stays as it was. */
	cancel(): void {
		this.#change?.forget();
		this.#leaveChange();
	}

	/** Nobody can change a message that is gone, or answer it. */
	letGo({ _id }: Pick<Thread, '_id'>): void {
		if (this.editing?._id === _id) this.cancel();
		const { fields } = this.#message;
		if (fields.respondingTo?._id === _id) fields.respondingTo = null;
	}

	/** Its writer has deleted it meanwhile: what answers it can go without it. */
	#miss({ _id }: Quote, place?: string): void {
		// With the whole thread the text would be out of reach.
		if (_id === place) return;
		const quoted = posts.get(_id);
		if (quoted._id) tellPost(quoted as Thread, 'deleted');
		this.letGo({ _id });
	}

	#leaveChange(): void {
		this.editing = this.#change = undefined;
	}

	/** Answers what was written, once the service has it. Until then the text stays. */
	async send(): Promise<Thread | undefined> {
		const { draft, editing } = this;
		this.hasGoneOn = false;
		const { discussionId, threadId: place } = this.#place();
		const publish = (fields: Message) => {
			const { respondingTo } = fields;
			const threadId = place ?? respondingTo?.threadId;
			return publishPost({
				before: editing,
				save: async () => {
					if (editing)
						return editPost({ ...postOf(fields), discussionId, ...idsOf(postNow(editing)) });
					const answer = await createPost({
						...postOf(fields),
						discussionId,
						type: threadId ? 'subthread' : undefined,
						threadId,
						respondsTo: respondingTo?._id ?? threadId
					});
					if (answer === 'ERROR_GONE' && respondingTo) this.#miss(respondingTo, place);
					return typeof answer === 'string'
						? answer
						: { ...answer, thread: threadId, respondsTo: respondingTo ?? undefined };
				}
			});
		};
		const sent = await (editing
			? draft.sendChanges(() => convert(askPost(editing), messageOf), publish)
			: draft.send(publish, restOf));
		if (!editing) this.sent = sent;
		// Whoever has gone on with a change meanwhile is still at it.
		if (sent && editing && editing === this.editing && draft.empty) this.#leaveChange();
		return sent;
	}
}

/** What its writer has added to a message while it was sent, as the beginning of the next one. */
function restOf(sent: Message, now: Message): Message {
	const { content, asSpoiler, attachments, respondingTo } = now;
	const text = content.text.slice(sent.content.text.length).trim();
	const goesOn = content.text.startsWith(sent.content.text);
	return {
		content: goesOn ? { html: markupOf(text), text } : content,
		asSpoiler: goesOn && !text ? false : asSpoiler,
		attachments: attachments.filter(({ src }) => !sent.attachments.some((one) => one.src === src)),
		respondingTo: respondingTo?._id === sent.respondingTo?._id ? null : respondingTo
	};
}

const messageOf = (message: Thread): Message => ({ ...wordsOf(message), respondingTo: null });

const postOf = ({ content: message, asSpoiler, attachments }: Words) => ({
	message,
	asSpoiler,
	attachments
});

/** A thread is changed with its title and tags, or it would lose them. */
const idsOf = ({ _id, thread, title, tags = [] }: Thread) =>
	thread
		? { type: 'subthread' as const, subthreadId: _id }
		: { type: 'thread' as const, threadId: _id, title, tags: tags.map((tag) => tag._id) };

const KEY = Symbol('writing');

/** The writing that the cards of a discussion share with its composer; nothing where there is none. */
export function provideWriting(writing: Writing): void {
	setContext(KEY, writing);
	onMount(() =>
		onChange('post', ({ post, change }) => {
			if (change === 'deleted') writing.letGo(post);
		})
	);
}
export const getWriting = () => getContext<Writing | undefined>(KEY);
