import { getContext, onMount, setContext } from 'svelte';
import { convert } from '#lib/core/api/responses.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { cachedPost, posts } from '#lib/core/saving/cached-records.ts';
import type { QuotedMessage, Thread } from '#lib/core/records.ts';
import { MAX_POST_MEDIA } from '#lib/comics/talk/post-html.ts';
import { createPost, editPost } from '#lib/comics/talk/posting.ts';
import { loadPost, emitPostChange } from '#lib/comics/talk/posts.ts';
import { linkedMarkupOf } from '../editor/links.ts';
import { scrollToMessage } from '../thread/scroll-to-message.ts';
import { publishPost } from './publish-post.ts';
import { EMPTY_MESSAGE, messageContent, type MessageContent } from './message-content.ts';

/** Discussion or thread to which new messages are added. */
export interface Place {
	discussionId: string;
	/** ID of the thread for replies. Without it, each message starts a new thread. */
	threadId?: string;
}

/** Quoted message of a reply. */
export interface Quote extends QuotedMessage {
	/** ID of the thread that contains the message. */
	threadId: string;
}

interface Message extends MessageContent {
	respondingTo: Quote | null;
}

/**
 * Text field of a discussion: for a new message, optionally as a reply, or for editing one of the user's
 * messages. Each has a draft of its own.
 */
export class Writing {
	readonly #place: () => Place;
	readonly #message: Draft<Message>;
	#change = $state.raw<Draft<Message>>();
	/** The message that is being edited. */
	editing = $state.raw<Thread>();
	/** The message that was just sent, until the list has scrolled to it. */
	sent = $state.raw<Thread>();
	/** Incremented to move the focus to the text field. */
	calls = $state(0);
	/** True if the user has started another message during the request. */
	hasGoneOn = false;

	/**
	 * `id` identifies the draft. `place` is called when sending, because the thread may not be loaded yet.
	 */
	constructor(id: string, place: () => Place) {
		this.#place = place;
		this.#message = openDraft<Message>(`message ${id}`, { ...EMPTY_MESSAGE, respondingTo: null });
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

	/** Starts editing a message. An unsent draft of its changes is restored. */
	edit(message: Thread): void {
		this.#change = openDraft(`change ${message._id}`, () => messageOf(cachedPost(message)));
		this.editing = message;
		this.#call();
	}

	#call(): void {
		this.hasGoneOn = true;
		this.calls++;
	}

	/**
	 * Scrolls to the new message after it was rendered. It then receives the focus, because the send button
	 * is hidden. WebKit stops rendering a message that gets the focus outside the viewport.
	 */
	showSent = (card: HTMLElement): void => {
		this.sent = undefined;
		if (this.hasGoneOn) return;
		scrollToMessage(card);
		if (!this.ready) card.focus({ preventScroll: true });
	};

	/** Cancels editing and discards the changes. */
	cancel(): void {
		this.#change?.discard();
		this.#leaveChange();
	}

	/** Removes references to a deleted message, which can be neither edited nor quoted. */
	removeReferencesTo({ _id }: Pick<Thread, '_id'>): void {
		if (this.editing?._id === _id) this.cancel();
		const { fields } = this.#message;
		if (fields.respondingTo?._id === _id) fields.respondingTo = null;
	}

	/**
	 * Handles a quoted message that was deleted in the meantime. The reply can be sent without the quote.
	 */
	#miss({ _id }: Quote, place?: string): void {
		// If the thread itself was deleted, the reply stays in the form, so that the user can copy it.
		if (_id === place) return;
		const quoted = posts.get(_id);
		if (quoted._id) emitPostChange(quoted as Thread, 'deleted');
		this.removeReferencesTo({ _id });
	}

	#leaveChange(): void {
		this.editing = this.#change = undefined;
	}

	/** Sends the message and returns it. The text is kept until the service has confirmed it. */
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
						return editPost({ ...postOf(fields), discussionId, ...idsOf(cachedPost(editing)) });
					const result = await createPost({
						...postOf(fields),
						discussionId,
						type: threadId ? 'subthread' : undefined,
						threadId,
						respondsTo: respondingTo?._id ?? threadId
					});
					if (result === 'ERROR_GONE' && respondingTo) this.#miss(respondingTo, place);
					return typeof result === 'string'
						? result
						: { ...result, thread: threadId, respondsTo: respondingTo ?? undefined };
				}
			});
		};
		const sent = await (editing
			? draft.sendChanges(() => convert(loadPost(editing), messageOf), publish)
			: draft.send(publish, restOf));
		if (!editing) this.sent = sent;
		// Keeps the form open if the user has continued editing during the request.
		if (sent && editing && editing === this.editing && draft.empty) this.#leaveChange();
		return sent;
	}
}

/** Returns the text that the user has added during the request, as the draft of the next message. */
function restOf(sent: Message, now: Message): Message {
	const { content, asSpoiler, attachments, respondingTo } = now;
	const text = content.text.slice(sent.content.text.length).trim();
	const goesOn = content.text.startsWith(sent.content.text);
	return {
		content: goesOn ? { html: linkedMarkupOf(text), text } : content,
		asSpoiler: goesOn && !text ? false : asSpoiler,
		attachments: attachments.filter(({ src }) => !sent.attachments.some((one) => one.src === src)),
		respondingTo: respondingTo?._id === sent.respondingTo?._id ? null : respondingTo
	};
}

const messageOf = (message: Thread): Message => ({
	...messageContent(message),
	respondingTo: null
});

const postOf = ({ content: message, asSpoiler, attachments }: MessageContent) => ({
	message,
	asSpoiler,
	attachments
});

/**
 * Fields that identify the edited message. For threads, title and tags must be sent again, because they
 * would otherwise be removed.
 */
const idsOf = ({ _id, thread, title, tags = [] }: Thread) =>
	thread
		? { type: 'subthread' as const, subthreadId: _id }
		: { type: 'thread' as const, threadId: _id, title, tags: tags.map((tag) => tag._id) };

const KEY = Symbol('writing');

/** Provides the text field of a discussion to its message cards. */
export function provideWriting(writing: Writing): void {
	setContext(KEY, writing);
	onMount(() =>
		subscribe('post', ({ post, change }) => {
			if (change === 'deleted') writing.removeReferencesTo(post);
		})
	);
}
export const getWriting = () => getContext<Writing | undefined>(KEY);
