import { get } from 'svelte/store';

import { readPicture } from '#lib/comics/talk/composer/pictures.ts';
import type { PendingAttachment } from '#lib/comics/talk/posting.ts';
import type { LoginResult } from '#lib/core/api/accounts.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { refreshUser, saveProfile, updateUserWithToken } from '#lib/core/api/users.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import type { User } from '#lib/core/records.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { isPermanentFailure, UserFile } from '#lib/core/saving/user-files.ts';
import { logged, user } from '#lib/core/stores.ts';
import type { PickedFile } from '#lib/kit/buttons/UploadButton.svelte';
import { isKnown } from '../session.ts';

/** Registration data that the registration endpoint doesn't accept. */
interface PendingProfile {
	profileImage?: PendingAttachment;
	newsletter: boolean;
}

/** File that keeps the registration data on the device until the service has saved it. */
const pendingProfile = (email: string) =>
	new UserFile<PendingProfile>('registration', 'wishes', email);

/**
 * Stores picture and newsletter choice of a new account on the device. Returns undefined if there is
 * neither.
 */
export async function savePendingProfile(
	email: string,
	{ profileImage, newsletter }: { profileImage?: PickedFile; newsletter: boolean }
): Promise<PendingProfile | undefined> {
	const picture = profileImage?.fileRef && (await readPicture(profileImage.fileRef));
	if (profileImage && !picture) tellMissingPhoto();
	if (!picture && !newsletter) return undefined;
	const pending = { profileImage: picture, newsletter };
	void pendingProfile(email).write(pending);
	return pending;
}

/** Saves the picture while the user is looking up the verification code. */
export const completeProfile = (
	{ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>,
	pending: PendingProfile
) => enqueue('wishes', () => sendProfile(pending, user, jwt));

/** Saves the newsletter choice after a sign-in, and the picture if that hasn't happened before. */
export const resumeProfile = () =>
	enqueue('wishes', async () => {
		const own = get(user) as User;
		const pending = await pendingProfile(own.email).read();
		if (pending) await sendProfile(pending, own);
	});

async function sendProfile(
	{ profileImage, newsletter }: PendingProfile,
	owner: User,
	jwt?: string
): Promise<void> {
	const path = `userImage/${owner._id}/profileImage`;
	const source = profileImage && { type: '', ...profileImage };
	const address = source && (await uploadFile(source, false, path, true, jwt));
	const picture = address && isStored(address) ? { profileImage: address } : {};
	// The newsletter choice is only sent if ticked, because the user may have subscribed elsewhere. The
	// service replaces all settings: `saveProfile` adds the others, but requires a session.
	const changes = { ...picture, ...(newsletter && !jwt && { settings: { newsletter } }) };
	const answer = await (jwt ? updateUserWithToken(changes, jwt) : saveProfile(changes));
	if (answer.error && !isPermanentFailure(answer)) return;
	const file = pendingProfile(owner.email);
	void (newsletter && jwt ? file.write({ newsletter }) : file.delete());
	if (profileImage && !picture.profileImage) tellMissingPhoto();
	if (jwt && get(logged) && isKnown(owner)) await refreshUser();
}

const tellMissingPhoto = () => showNotice(get(t)('ctx.register.photo_failed'));
