import {
	editSanitizeOptions,
	isSpoiler,
	plainText,
	withoutSpoiler
} from '#lib/comics/talk/post-html.ts';
import type { EditorContent, PendingAttachment } from '#lib/comics/talk/posting.ts';
import { sanitizeHtml } from '#lib/core/html.ts';
import type { Thread } from '#lib/core/records.ts';

export interface MessageContent {
	content: EditorContent;
	asSpoiler: boolean;
	attachments: PendingAttachment[];
}

export const EMPTY_MESSAGE: MessageContent = {
	content: { html: '', text: '' },
	asSpoiler: false,
	attachments: []
};

/** Cached, because forms read the content after every key press. */
const known = new WeakMap<Thread, MessageContent>();

/** Returns the content of a message in the editor's format. */
export function messageContent(message: Thread): MessageContent {
	const words = known.get(message) ?? readContent(message);
	known.set(message, words);
	return words;
}

function readContent(message: Thread): MessageContent {
	const html = sanitizeHtml(
		withoutSpoiler(message.text),
		editSanitizeOptions({ msgToEdit: message })
	);
	return {
		content: { html, text: plainText(html) },
		asSpoiler: isSpoiler(message),
		attachments: (message.attachments ?? [])
			.flatMap(({ image }) => image ?? [])
			.map((src, index) => ({ src, name: `Immagine ${index + 1}` }))
	};
}
