/** Pictures that are picked, pasted or dropped, on their way into a post. */
import { shrinkPicture } from '#lib/core/api/upload.ts';
import { MAX_POST_MEDIA } from '../post-html.ts';
import type { PendingAttachment } from '../posting.ts';

export type PicturesError = 'limit' | 'broken';

/** One more than a post can have tells that there are too many. */
export const readPictures = (files: readonly File[]) =>
	Promise.all(files.slice(0, MAX_POST_MEDIA + 1).map(readPicture));

/**
 * The list with those that were read. Names tell nothing: all screenshots that are pasted have the same
 * one.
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

/** Nothing for a file that isn't a picture. */
export async function readPicture(
	file: Blob & { name: string }
): Promise<PendingAttachment | undefined> {
	// A draft keeps them: a photo as it comes from the camera would weigh ten times as much.
	const picture = await shrinkPicture(file);
	if (!picture) return undefined;
	const src = await new Promise<string | null>((resolve) => {
		const reader = new FileReader();
		reader.onloadend = () => resolve(reader.result as string | null);
		reader.readAsDataURL(picture);
	});
	return src ? { src, name: file.name, type: picture.type } : undefined;
}
