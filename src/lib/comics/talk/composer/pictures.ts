/** Reads pictures that the user selects, pastes or drops into a post. */
import { shrinkPicture } from '#lib/core/api/upload.ts';
import { MAX_POST_MEDIA } from '../post-html.ts';
import type { PendingAttachment } from '../posting.ts';

export type PicturesError = 'limit' | 'broken';

/** Reads one picture more than allowed, so that the caller can detect that the limit was exceeded. */
export const readPictures = (files: readonly File[]) =>
	Promise.all(files.slice(0, MAX_POST_MEDIA + 1).map(readPicture));

/**
 * Adds the pictures to the list. Duplicates are detected by content, because all pasted screenshots have
 * the same file name.
 */
export function withPictures(
	listed: readonly PendingAttachment[],
	pictures: readonly (PendingAttachment | undefined)[]
): { list: readonly PendingAttachment[]; error?: PicturesError } {
	const sound = pictures.filter((picture) => picture !== undefined);
	const list = [...listed];
	for (const picture of sound) {
		if (!list.some(({ src }) => src === picture.src)) list.push(picture);
	}
	if (list.length > MAX_POST_MEDIA) return { list: listed, error: 'limit' };
	return { list, error: sound.length < pictures.length ? 'broken' : undefined };
}

/** Returns undefined if the file isn't a picture. */
export async function readPicture(
	file: Blob & { name: string }
): Promise<PendingAttachment | undefined> {
	// Pictures are stored with the draft, and an original photo would take about ten times as much space.
	const picture = await shrinkPicture(file);
	if (!picture) return undefined;
	const src = await new Promise<string | null>((resolve) => {
		const reader = new FileReader();
		reader.onloadend = () => resolve(reader.result as string | null);
		reader.readAsDataURL(picture);
	});
	return src ? { src, name: file.name, type: picture.type } : undefined;
}
