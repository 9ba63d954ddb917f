/** Pictures that are picked, pasted or dropped, on their way into a post. */
import { shrinkPicture } from '#lib/core/api/upload.ts';
import { MAX_POST_MEDIA } from '../post-html.ts';
import type { PendingAttachment } from '../posting.ts';

export type PicturesError = 'limit' | 'broken';

/** The list with the new ones. A name that it has already is the same picture. */
export async function addPictures(
	list: readonly PendingAttachment[],
	files: readonly File[]
): Promise<{ list: readonly PendingAttachment[]; error?: PicturesError }> {
	if (files.length + list.length > MAX_POST_MEDIA) return { list, error: 'limit' };
	const added = files.filter(({ name }) => !list.some((known) => known.name === name));
	const pictures = await Promise.all(added.map(readPicture));
	const sound = pictures.filter((picture) => picture !== undefined);
	return {
		list: [...list, ...sound],
		error: sound.length < pictures.length ? 'broken' : undefined
	};
}

/** Nothing for a file that isn't a picture. */
export async function readPicture(
	file: Blob & { name: string }
): Promise<PendingAttachment | undefined> {
	// A draft keeps them: a photo as it comes from the camera would weigh ten times as much.
	const picture = await shrinkPicture(file);
	if (!picture) return undefined;
	const src = await new Promise<string>((resolve) => {
		const reader = new FileReader();
		reader.onload = () => resolve(reader.result as string);
		reader.readAsDataURL(picture);
	});
	return { src, name: file.name, type: picture.type };
}
