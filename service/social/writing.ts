/*
 * Holds the steps shared by the routes that create, change and remove threads. For a new post the
 * caller validates with readWriting, builds the record with newThread, adds it to state.threads
 * itself and then calls announce. Lookups end the request with an error instead of returning
 * nothing, so callers can use their result directly.
 */
import type { User } from '../accounts/model.ts';
import { listOf } from '../request.ts';
import { now } from '../clock.ts';
import { fail } from '../http.ts';
import { findUser, newId, userSummary, type State } from '../state.ts';
import { discussionOf } from './discussions.ts';
import { cleanHtml, cleanTitle, isBlank } from './html.ts';
import type { Thread } from './model.ts';
import { notify } from './people.ts';
import { threadLink } from './reactions.ts';

/** Request body for creating or changing a post, reply or comment. */
export interface Writing {
	entityId: string;
	title: string;
	text: string;
	tags: string[];
	mentions: string[];
	attachments: Thread['attachments'];
	emoji: string;
	parent: string;
}

const mostMedia = 2;

/** Validates the text fields of a request; fields that weren't sent are left out. */
export function readWriting(state: State, body: Partial<Writing>): Partial<Thread> {
	const { tags = [], attachments = [] } = body;
	// The defaults apply only to undefined, so null or a string sent as tags or attachments fails
	// here.
	if (!Array.isArray(tags) || !Array.isArray(attachments)) fail(400, 'BAD_REQUEST.BODY');
	if (attachments.length > mostMedia || !attachments.every(isMedia)) {
		fail(400, 'THREAD_ERROR.ATTACHMENTS');
	}
	const text = cleanHtml(body.text);
	// A blank text is accepted only when at least one attachment comes with it.
	if (isBlank(text) && !attachments.length) fail(400, 'BAD_REQUEST.TEXT');
	// Spreading undefined adds no key, so merging the result into a stored thread keeps its old
	// title, tags, attachments or emoji. An empty tags array does count as sent and clears them.
	// Unknown tag IDs are dropped without an error.
	return {
		text,
		...(body.title !== undefined && { title: cleanTitle(body.title) }),
		...(body.tags && { tags: tags.filter((id) => state.threadTags.some((tag) => tag._id === id)) }),
		...(body.attachments && { attachments }),
		...(body.emoji && { emoji: String(body.emoji) })
	};
}

/** Creates a post or reply without adding it to the state. */
export function newThread(
	state: State,
	user: User,
	entityId: string,
	writing: Partial<Thread>,
	mentions: unknown
): Thread {
	// The writing is spread last so that its values override the defaults; a title that wasn't
	// sent stays empty.
	return {
		_id: newId(state),
		entityId,
		userId: user._id,
		title: '',
		text: '',
		createdAt: now().toISOString(),
		attachments: [],
		tags: [],
		mentions: listOf(mentions),
		hide: false,
		...writing
	};
}

function isMedia(one: { image?: unknown; video?: unknown } | null): boolean {
	// The video is checked only when there is no image. With neither, String gives 'undefined',
	// which fails the pattern, as does a null entry.
	return /^https?:\/\//.test(String(one?.image ?? one?.video));
}

export function findThread(state: State, id: string | undefined): Thread {
	return (
		state.threads.find((thread) => thread._id === id) ?? fail(404, 'THREAD_ERROR.THREAD_NOT_FOUND')
	);
}

export function ownThread(state: State, id: string | undefined, user: User): Thread {
	const thread = findThread(state, id);
	// A missing thread has already ended in 404, so 403 means that it exists but belongs to
	// someone else.
	if (thread.userId !== user._id) fail(403, 'THREAD_ERROR.NOT_YOURS');
	return thread;
}

/** Removes a post or reply with its replies, reactions and activities. */
export function removeThread(state: State, { _id }: Thread): void {
	// Collected before anything is removed, since the replies' IDs are needed to clear their
	// reactions and activities too. A post with two replies gives a set of three.
	const gone = new Set(
		state.threads.filter((one) => one._id === _id || one.thread === _id).map((one) => one._id)
	);
	// Assigns new arrays, so code that kept a reference to the old ones won't see the removal.
	state.threads = state.threads.filter((one) => !gone.has(one._id));
	state.reactions = state.reactions.filter((one) => !gone.has(one.entityId));
	state.activities = state.activities.filter((one) => !gone.has(String(one.content.entity)));
}

/** Updates the discussion's date and members, and notifies the mentioned users. */
export function announce(state: State, thread: Thread, author: User, mentions: unknown): void {
	const discussion = discussionOf(state, thread.entityId);
	// Threads whose entityId matches no discussion skip this update but still notify mentioned
	// users.
	if (discussion) {
		discussion.updatedAt = thread.createdAt;
		if (!discussion.members.includes(author._id)) discussion.members.push(author._id);
	}
	// The limit of 20 applies before duplicates are merged: 20 entries with one name twice leave
	// 19. Anything but an array notifies nobody.
	const names = Array.isArray(mentions) ? new Set(mentions.slice(0, 20).map(String)) : [];
	for (const name of names) {
		const named = findUser(state, name);
		// Unknown names are skipped silently, and authors who mention themselves get no
		// notification.
		if (!named || named._id === author._id) continue;
		notify(state, named._id, 'mention', author.username, 'Ti ha nominato in un messaggio', {
			from: userSummary(author),
			...threadLink(state, thread._id)
		});
	}
}
