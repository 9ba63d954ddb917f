import { SvelteSet } from 'svelte/reactivity';
import { get } from 'svelte/store';

import { readPicture } from '#lib/comics/talk/composer/pictures.ts';
import type { PendingAttachment } from '#lib/comics/talk/posting.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { sendTicketMessage } from '#lib/core/api/users.ts';
import { draftOf, type Draft } from '#lib/core/drafts.svelte.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { TicketFiles, TicketMessage } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';

const SLOTS = ['one', 'two', 'three'] as const;

interface Fields {
	text: string;
	pictures: PendingAttachment[];
}

const sending = new SvelteSet<string>();

/** The message that is being written under one ticket. It is there again until it is sent. */
export class UnsentMessage {
	readonly #ticketId: string;
	readonly #draft: Draft<Fields>;

	constructor(ticketId: string) {
		this.#ticketId = ticketId;
		this.#draft = draftOf(`ticket ${ticketId}`, { text: '', pictures: [] });
	}

	get fields(): Fields {
		return this.#draft.fields;
	}

	get empty(): boolean {
		return this.#draft.empty;
	}

	get sending(): boolean {
		return sending.has(this.#ticketId);
	}

	/** A fourth picture stays out. */
	async attach(file: File): Promise<void> {
		const picture = await readPicture(file);
		if (!picture) showGenericError();
		else if (this.fields.pictures.length < SLOTS.length) this.fields.pictures.push(picture);
	}

	detach(src: string): void {
		this.fields.pictures = this.fields.pictures.filter((picture) => picture.src !== src);
	}

	/** Answers what the service has taken. What was written meanwhile stays, and all of it on failure. */
	async send(): Promise<TicketMessage | undefined> {
		if (this.sending) return undefined;
		const { text, pictures } = $state.snapshot(this.fields) as Fields;
		sending.add(this.#ticketId);
		try {
			const files = await this.#store(pictures);
			const message = files && { text, files };
			const answer = message && (await sendTicketMessage({ ticketId: this.#ticketId, message }));
			if (!answer || answer.error) {
				showGenericError();
				return undefined;
			}
			if (this.fields.text.startsWith(text)) this.fields.text = this.fields.text.slice(text.length);
			for (const { src } of pictures) this.detach(src);
			return { entityKind: 'user', entityId: get(user)._id ?? '', ...message };
		} finally {
			sending.delete(this.#ticketId);
		}
	}

	/** The addresses of the pictures, or nothing when one could not be stored. */
	async #store(pictures: PendingAttachment[]): Promise<TicketFiles | undefined> {
		const files: TicketFiles = { one: '', two: '', three: '' };
		for (const [index, { src, name, type = '' }] of pictures.entries()) {
			// Under a name of its own, or it would take the place of an earlier message's picture.
			const source = { src, name: `${Date.now()}_${name}`, type };
			const path = `ticket/${this.#ticketId}/${index + 1}`;
			const address = await uploadFile(source, false, path, false, get(logged));
			if (!isStored(address)) return undefined;
			files[SLOTS[index]!] = address;
		}
		return files;
	}
}
