import { get } from 'svelte/store';

import type { LoginResult } from '#lib/core/api/accounts.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { refreshUser, updateUserWithToken } from '#lib/core/api/users.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { logged } from '#lib/core/stores.ts';
import type { PickedFile } from '#lib/kit/buttons/UploadButton.svelte';
import { isKnown } from '../session.ts';

interface Wishes {
	profileImage?: PickedFile;
	newsletter: boolean;
}

/** Adds what the registration itself doesn't take, while its owner looks for the code. */
export async function completeProfile(
	{ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>,
	{ profileImage, newsletter }: Wishes
): Promise<void> {
	const picture = profileImage && (await store(profileImage, user._id, jwt));
	if (profileImage && !picture) showNotice(get(t)('ctx.register.photo_failed'));
	if (!picture && !newsletter) return;
	const changes = { ...(picture && { profileImage: picture }), settings: { newsletter } };
	await updateUserWithToken(changes, jwt);
	if (get(logged) && isKnown(user)) await refreshUser();
}

async function store({ fileRef, src, ...file }: PickedFile, id: string, jwt: string) {
	const source = { ...file, src: fileRef ?? src };
	const address = await uploadFile(source, false, `userImage/${id}/profileImage`, true, jwt);
	return isStored(address) ? address : undefined;
}
