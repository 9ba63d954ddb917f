import { get } from 'svelte/store';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { user } from '#lib/core/stores.ts';
import type { PickedFile } from '#lib/kit/buttons/UploadButton.svelte';

export type ProfilePictureName = 'profileImage' | 'coverImage';

/**
 * Uploads a profile picture and returns its URL. Shows an error message and returns undefined on failure.
 */
export async function storePicture(
	name: ProfilePictureName,
	{ fileRef, src, type, name: fileName }: PickedFile
): Promise<string | undefined> {
	const source = { src: fileRef ?? src, type, name: `${name}.${fileName.split('.').pop()}` };
	const path = `userImage/${get(user)._id}/${name}`;
	const address = await uploadFile(source, false, path, name === 'profileImage');
	if (!isStored(address)) return void showGenericError();
	// The URL is the same for every upload, so a timestamp prevents the browser from displaying the cached
	// picture.
	const picture = new URL(address);
	picture.searchParams.set('t', String(Math.floor(Date.now() / 1000)));
	return picture.href;
}
