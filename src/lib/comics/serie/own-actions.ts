/**
 * Actions of the user on a series, for all screens. Each returns whether it succeeded. Its key consists
 * of the action and the series' path name: "follow luna-storta".
 */
import { get } from 'svelte/store';
import { runAction } from '#lib/core/saving/actions.svelte.ts';
import { addCalendarInterest, removeCalendarInterest } from '#lib/core/api/catalogue.ts';
import { createReview, deleteReview } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { addWish, followSerie } from '#lib/core/api/series.ts';
import {
	addToWishlist,
	removeFromWishlist,
	removeSerieFromLibrary,
	updateLibraryStatus
} from '#lib/core/api/users.ts';
import { emit } from '#lib/core/saving/events.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { adjustCount, reviews, serieCounts } from '#lib/core/saving/cached-records.ts';
import type { LibraryFormat, LibraryUserData, ReadingStatus } from '#lib/core/records.ts';
import { isWished } from '#lib/core/series.ts';
import {
	addFormat,
	loadOwnReview,
	loadUserData,
	changeLibraryRecord,
	changeUserRecord,
	cacheUserRecord,
	cachedSerie
} from './user-records.ts';
import { paperSavingOf } from './paper-saving.svelte.ts';
import { readingSavingOf } from './reading-saving.ts';
import { loadSerieDetails } from './serie-details.ts';

/**
 * `onSaved` runs after the service has saved the status and before lists are updated, which may remove
 * the series' card.
 */
export const setStatus = (pathName: string, status: ReadingStatus, onSaved?: OnSaved) =>
	runAction(`status ${pathName}`, {
		overlaps: true,
		save: () =>
			readingSavingOf(pathName).saveChoice('status', () =>
				changeLibraryRecord(
					pathName,
					(data) => ({ ...data, status }),
					() => callOnSaved(updateLibraryStatus({ seriesPath: pathName, status }), onSaved)
				)
			)
	});

type OnSaved = () => Promise<unknown>;

async function callOnSaved<T>(
	saving: Promise<ApiResult<T>>,
	onSaved?: OnSaved
): Promise<ApiResult<T>> {
	const answer = await saving;
	if (!answer.error) await onSaved?.();
	return answer;
}

export const addToLibrary = (pathName: string, format: LibraryFormat) =>
	runAction(`library ${pathName}`, { waits: true, save: () => addFormat(pathName, format) });

/** `onSaved` works as in `setStatus`. */
export const removeFromLibrary = (pathName: string, format: LibraryFormat, onSaved?: OnSaved) =>
	runAction(`library ${pathName}`, {
		waits: true,
		save: () => {
			const remove = () => takeOut(pathName, format, onSaved);
			return format === 'paper' ? paperSavingOf(pathName).endWith(remove) : remove();
		}
	});

async function takeOut(pathName: string, format: LibraryFormat, onSaved?: OnSaved) {
	const answer = await readingSavingOf(pathName).saveChoice('format', () =>
		changeLibraryRecord(
			pathName,
			(data) => withoutFormat(data, format),
			() => callOnSaved(askToRemove(pathName, format), onSaved)
		)
	);
	// Reloads the library record, because a wish added during the request may have been removed as well, or
	// may have added the series again.
	if (!answer.error) void loadUserData(pathName);
	return answer;
}

async function askToRemove(
	pathName: string,
	format: LibraryFormat
): Promise<ApiResult<LibraryUserData>> {
	const answer = await removeSerieFromLibrary({ seriesPath: pathName, format });
	if (answer.statusCode !== 404) return answer;
	// The series may already have been removed on another device, or by an earlier request whose response
	// was lost.
	const record = await loadUserData(pathName);
	return !record.error && record.data.format?.includes(format) ? answer : record;
}

function withoutFormat(data: LibraryUserData = {}, format: LibraryFormat): LibraryUserData {
	const others = (data.format ?? []).filter((one) => one !== format);
	return others.length > 0 ? { ...data, format: others } : {};
}

/** Follows or unfollows a series. Passing `_id` saves a request. */
export const toggleFollow = ({ pathName, _id }: { pathName: string; _id?: string }) =>
	runAction(`follow ${pathName}`, {
		toggles: true,
		overlaps: true,
		save: async () => {
			const following = !cachedSerie({ pathName }).following;
			const save = async (topicId: string) =>
				(following ? addCalendarInterest : removeCalendarInterest)({ topicId });
			const answer = await saveFollowing(pathName, following, async () => {
				if (_id) return save(_id);
				const details = await loadSerieDetails(pathName);
				return details.error ? details : save(details.data._id ?? '');
			});
			if (!answer.error) showNotice(get(t)('ctx.popup.overview.favorite', { following }));
			return answer;
		}
	});

/** Follows or unfollows a series without a success message. */
export const setFollowing = (pathName: string, seriesId: string, following: boolean) =>
	runAction(`follow ${pathName}`, {
		overlaps: true,
		save: () =>
			saveFollowing(pathName, following, () =>
				followSerie({ action: following ? 'follow' : 'unfollow', seriesId })
			)
	});

const saveFollowing = (pathName: string, following: boolean, save: () => Promise<ApiResult>) =>
	changeUserRecord(
		pathName,
		'following',
		() => following,
		() => enqueue(`follow ${pathName}`, save)
	);

/**
 * Tells the service that the user is interested in a digital or paper edition, which doesn't exist yet.
 */
export const wishFormat = (pathName: string, wish: 'wishDigital' | 'wishPaper') =>
	runAction(`${wish} ${pathName}`, {
		save: () =>
			changeUserRecord(
				pathName,
				wish,
				() => true,
				() => addWish({ seriesPath: pathName, wishFormat: wish })
			)
	});

/** Adds a digital volume to the wishlist or removes it. */
export const toggleVolumeWish = (pathName: string, volume: number) =>
	runAction(`wish ${volume} ${pathName}`, {
		toggles: true,
		overlaps: true,
		save: async () => {
			const wished = !isWished(cachedSerie({ pathName }).userData, volume);
			const answer = await saveWishes(pathName, [volume], wished);
			if (!answer.error && wished) showNotice(get(t)('ctx.wishlist.added'));
			return answer;
		}
	});

/** Adds several digital volumes to the wishlist. */
export const wishVolumes = (pathName: string, volumes: readonly number[]) =>
	runAction(`wish ${volumes.join()} ${pathName}`, {
		save: async () => {
			const answer = await saveWishes(pathName, volumes, true);
			if (!answer.error) showNotice(get(t)('ctx.wishlist.added'));
			return answer;
		}
	});

/** Updates the wishlist without error messages, for use in other actions. */
export async function saveWishes(
	pathName: string,
	volumes: readonly number[],
	wished: boolean
): Promise<ApiResult> {
	const answer = await changeUserRecord(
		pathName,
		'userData',
		(data) => withWishes(data, volumes, wished),
		() =>
			enqueue(
				volumes.map((volume) => `wish ${volume} ${pathName}`),
				() =>
					wished
						? addToWishlist({ pathName, digitalVolumesToAdd: [...volumes] })
						: removeFromWishlist({ pathName, digitalVolumesToRemove: [...volumes] })
			)
	);
	// Reloads the library record, because the service has also added the series to the library.
	const { format } = cachedSerie({ pathName }).userData ?? {};
	if (!answer.error && wished && !format?.includes('digital')) await loadUserData(pathName);
	return answer;
}

function withWishes(
	data: LibraryUserData = {},
	volumes: readonly number[],
	wished: boolean
): LibraryUserData {
	const others = (data.wishlist?.digital ?? []).filter((number) => !volumes.includes(number));
	const digital = wished ? [...others, ...volumes] : others;
	return { ...data, wishlist: { ...data.wishlist, digital } };
}

/** Sets the user's vote. 0 deletes it together with the review. */
export const setVote = (pathName: string, vote: number) =>
	vote === 0
		? removeReview(pathName, cachedSerie({ pathName }).review?._id)
		: saveReview(pathName, { vote });

/** Creates or updates the user's review. */
export const saveReview = (
	pathName: string,
	content: { vote: number; title?: string; text?: string }
) =>
	actOnReview(pathName, async () => {
		const wasWritten = Boolean(cachedSerie({ pathName }).review?.text);
		const answer = await changeUserRecord(
			pathName,
			'review',
			(review) => ({ ...review, ...content }),
			async () => {
				if (content.text) return createReview({ ...content, pathName });
				// The service replaces the whole review, so a vote alone would delete its title and text.
				const known = cachedSerie({ pathName }).review;
				const own = await loadOwnReview(pathName);
				if (own.error) return own;
				const { title, text } = { ...known, ...own.data };
				return createReview({ ...content, ...(text && { title, text }), pathName });
			}
		);
		if (answer.error) return answer;
		const review = { ...cachedSerie({ pathName }).review, ...answer.data };
		const { _id, title, text, vote } = review;
		cacheUserRecord(pathName, { review }, performance.now());
		reviews.store(_id, { title, text, vote }, performance.now());
		if (content.text && !wasWritten) adjustCount(serieCounts, pathName, 'reviews', 1);
		emit('review', { pathName, reviewId: _id, review });
		return answer;
	});

export const removeReview = (pathName: string, reviewId = '') =>
	actOnReview(pathName, async () => {
		const wasWritten = Boolean(cachedSerie({ pathName }).review?.text);
		const answer = await changeUserRecord(
			pathName,
			'review',
			() => ({}),
			() => deleteReview({ reviewId })
		);
		if (answer.error) return answer;
		if (wasWritten) adjustCount(serieCounts, pathName, 'reviews', -1);
		emit('review', { pathName, reviewId });
		return answer;
	});

const actOnReview = (pathName: string, save: () => Promise<ApiResult>) =>
	runAction(`vote ${pathName}`, {
		waits: true,
		save: async () => {
			const answer = await save();
			// Reloads the library record, which also contains the vote.
			if (!answer.error) void loadUserData(pathName);
			return answer;
		}
	});
