import { get } from 'svelte/store';

import { convert } from '#lib/core/api/responses.ts';
import { readPicture } from '#lib/comics/talk/composer/pictures.ts';
import type { PendingAttachment } from '#lib/comics/talk/posting.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { sendTicketMessage } from '#lib/core/api/users.ts';
import { openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { createOnce, type EndRequest } from '#lib/core/saving/create-once.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import type { Page, TicketFiles } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';
import { type SentMessage, TicketList } from './ticket-list.svelte.ts';

const SLOTS = ['one', 'two', 'three'] as const;
export const MAX_PICTURES = SLOTS.length;

interface Fields {
	text: string;
	pictures: PendingAttachment[];
}

/** Draft of a message in a support ticket. */
export class UnsentMessage {
	readonly #ticketId: string;
	readonly #draft: Draft<Fields>;

	constructor(ticketId: string) {
		this.#ticketId = ticketId;
		this.#draft = openDraft(`ticket ${ticketId}`, { text: '', pictures: [] });
	}

	get fields(): Fields {
		return this.#draft.fields;
	}

	get empty(): boolean {
		return this.#draft.empty;
	}

	get sending(): boolean {
		return this.#draft.sending;
	}

	/** True while a selected picture is being read. */
	get reading(): boolean {
		return this.#draft.reading;
	}

	/** Adds a picture. Duplicates and pictures beyond the limit are ignored. */
	attach(file: File): void {
		this.#draft.receive(readPicture(file), (picture) => {
			const { pictures } = this.fields;
			const isNew = !pictures.some(({ src }) => src === picture?.src);
			const isTooMany = isNew && pictures.length === MAX_PICTURES;
			if (!picture) showNotice(get(t)('ctx.discussion.pictures.broken'));
			else if (isTooMany)
				showNotice(get(t)('ctx.discussion.pictures.limit', { number: MAX_PICTURES }));
			else if (isNew) this.fields.pictures = [...pictures, picture];
			return picture !== undefined && !isTooMany;
		});
	}

	detach(src: string): void {
		this.fields.pictures = this.fields.pictures.filter((picture) => picture.src !== src);
	}

	/**
	 * Sends the message and returns it. Text added during the request is kept, and everything if it fails.
	 */
	send(): Promise<SentMessage | undefined> {
		return this.#draft.send(async (fields) => {
			const answer = await this.#deliver(fields);
			if (!answer.error) return answer.data;
			showGenericError();
			return undefined;
		}, restOf);
	}

	/** Prevents a duplicate message if the response to an earlier attempt was lost. */
	#deliver({ text, pictures }: Fields) {
		const ticketId = this.#ticketId;
		const writer = { entityKind: 'user', entityId: get(user)._id ?? '' };
		return createOnce('ticket message', ticketId, JSON.stringify([text, pictures]), {
			list: (request) => messagesIn(ticketId, request),
			prepare: async () => {
				const files = await this.#store(pictures);
				return files && { text, files };
			},
			save: (message) =>
				convert(sendTicketMessage({ ticketId, message }), () => ({
					_id: '',
					...writer,
					...message
				})),
			isIt: ({ entityKind, text, files }, message) =>
				entityKind === 'user' &&
				text.trim() === message.text.trim() &&
				SLOTS.every((slot) => (files?.[slot] ?? '') === message.files[slot])
		});
	}

	/** Returns the URLs of the uploaded pictures, or undefined if an upload has failed. */
	async #store(pictures: PendingAttachment[]): Promise<TicketFiles | undefined> {
		const files: TicketFiles = { one: '', two: '', three: '' };
		for (const [index, { src, name, type = '' }] of pictures.entries()) {
			// A timestamp makes the file name unique; otherwise, the picture of an earlier message would be
			// overwritten.
			const source = { src, name: `${Date.now()}_${name}`, type };
			const path = `ticket/${this.#ticketId}/${index + 1}`;
			const address = await uploadFile(source, false, path, false, get(logged));
			if (!isStored(address)) return undefined;
			files[SLOTS[index]!] = address;
		}
		return files;
	}
}

/**
 * Returns a ticket's messages with their index as `_id`, because they have neither IDs nor timestamps.
 */
async function messagesIn(
	ticketId: string,
	{ direction, lastItemId = '-1' }: EndRequest
): Promise<ApiResult<Page<SentMessage>>> {
	const tickets = new TicketList();
	if (!(await tickets.loadUntil(ticketId))) return { data: '', error: true, statusCode: 0 };
	const { messages } = tickets.find(ticketId)!;
	const page = messages
		.map((message, index) => ({ ...message, _id: String(index) }))
		.slice(Number(lastItemId) + 1);
	if (direction === 'desc') page.reverse();
	return { data: { page, totalItems: messages.length }, error: false, statusCode: 200 };
}

/** Returns what the user has added to the message while it was being sent. */
const restOf = (sent: Fields, now: Fields): Fields => ({
	text: now.text.startsWith(sent.text) ? now.text.slice(sent.text.length).trimStart() : now.text,
	pictures: now.pictures.filter(({ src }) => !sent.pictures.some((picture) => picture.src === src))
});
