/**
 * What a user does to a series, from any screen that shows it. Each action tells whether it was done,
 * and runs under its name and the series' path: "follow luna-storta".
 */
import { get } from 'svelte/store';
import { act } from '#lib/core/saving/act.svelte.ts';
import { addCalendarInterest, removeCalendarInterest } from '#lib/core/api/catalogue.ts';
import { createReview, deleteReview } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { addWish } from '#lib/core/api/series.ts';
import {
	addToWishlist,
	removeFromWishlist,
	removeSerieFromLibrary,
	updateLibraryStatus
} from '#lib/core/api/users.ts';
import { tell } from '#lib/core/saving/changes.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { count, reviews, serieCounts } from '#lib/core/saving/records-now.ts';
import type { LibraryFormat, LibraryUserData, ReadingStatus } from '#lib/core/records.ts';
import { isWished } from '#lib/core/series.ts';
import { addFormat, askUserData, changeOwn, learnOwn, ownSerie } from './own-records.ts';
import { paperSavingOf } from './paper-saving.svelte.ts';
import { readingSavingOf } from './reading-saving.ts';
import { askDetails } from './serie-details.ts';

/** Once the service has done it, `beforeTold` runs before the lists follow, which may drop the series. */
export const setStatus = (pathName: string, status: ReadingStatus, beforeTold?: Follow) =>
	act(`status ${pathName}`, {
		waits: true,
		save: () => {
			readingSavingOf(pathName).keep('status');
			return changeOwn(
				pathName,
				'userData',
				(data) => ({ ...data, status }),
				() => followed(updateLibraryStatus({ seriesPath: pathName, status }), beforeTold)
			);
		}
	});

type Follow = () => Promise<unknown>;

async function followed<T>(saving: Promise<ApiResult<T>>, follow?: Follow): Promise<ApiResult<T>> {
	const answer = await saving;
	if (!answer.error) await follow?.();
	return answer;
}

export const addToLibrary = (pathName: string, format: LibraryFormat) =>
	act(`library ${pathName}`, { waits: true, save: () => addFormat(pathName, format) });

/** `beforeTold` is that of `setStatus`. */
export const removeFromLibrary = (pathName: string, format: LibraryFormat, beforeTold?: Follow) =>
	act(`library ${pathName}`, {
		waits: true,
		save: () => {
			const remove = () => takeOut(pathName, format, beforeTold);
			return format === 'paper' ? paperSavingOf(pathName).endWith(remove) : remove();
		}
	});

async function takeOut(pathName: string, format: LibraryFormat, beforeTold?: Follow) {
	if (format === 'digital') readingSavingOf(pathName).keep('format');
	const askedAt = performance.now();
	const answer = await changeOwn(
		pathName,
		'userData',
		(data) => withoutFormat(data, format),
		() => followed(askToRemove(pathName, format), beforeTold)
	);
	if (!answer.error) learnOwn(pathName, { userData: answer.data }, askedAt);
	return answer;
}

async function askToRemove(
	pathName: string,
	format: LibraryFormat
): Promise<ApiResult<LibraryUserData>> {
	const answer = await removeSerieFromLibrary({ seriesPath: pathName, format });
	if (answer.statusCode !== 404) return answer;
	// Another device has removed it, or an earlier answer got lost.
	const record = await askUserData(pathName);
	return !record.error && record.data.format?.includes(format) ? answer : record;
}

function withoutFormat(data: LibraryUserData = {}, format: LibraryFormat): LibraryUserData {
	const others = (data.format ?? []).filter((one) => one !== format);
	return others.length > 0 ? { ...data, format: others } : {};
}

/** Follows a series, or no longer; `_id` saves a call where it is known. */
export const toggleFollow = ({ pathName, _id }: { pathName: string; _id?: string }) =>
	act(`follow ${pathName}`, {
		toggles: true,
		save: async () => {
			const following = !ownSerie({ pathName }).following;
			const save = async (topicId: string) =>
				(following ? addCalendarInterest : removeCalendarInterest)({ topicId });
			const answer = await changeOwn(
				pathName,
				'following',
				() => following,
				async () => {
					if (_id) return save(_id);
					const details = await askDetails(pathName);
					return details.error ? details : save(details.data._id ?? '');
				}
			);
			if (!answer.error) showNotice(get(t)('ctx.popup.overview.favorite', { following }));
			return answer;
		}
	});

/** Tells the service that the user would like an edition that doesn't exist. */
export const wishFormat = (pathName: string, wish: 'wishDigital' | 'wishPaper') =>
	act(`${wish} ${pathName}`, {
		save: () =>
			changeOwn(
				pathName,
				wish,
				() => true,
				() => addWish({ seriesPath: pathName, wishFormat: wish })
			)
	});

/** Puts a digital volume on the wishlist, or takes it off. */
export const toggleVolumeWish = (pathName: string, volume: number) =>
	act(`wish ${volume} ${pathName}`, {
		toggles: true,
		save: async () => {
			const wished = !isWished(ownSerie({ pathName }).userData, volume);
			const answer = await saveWishes(pathName, [volume], wished);
			if (!answer.error && wished) showNotice(get(t)('ctx.wishlist.added'));
			return answer;
		}
	});

/** Puts several digital volumes on the wishlist, with those that are there. */
export const wishVolumes = (pathName: string, volumes: readonly number[]) =>
	act(`wish ${volumes.join()} ${pathName}`, {
		save: async () => {
			const answer = await saveWishes(pathName, volumes, true);
			if (!answer.error) showNotice(get(t)('ctx.wishlist.added'));
			return answer;
		}
	});

/** For an action that it is only a part of. */
export async function saveWishes(
	pathName: string,
	volumes: readonly number[],
	wished: boolean
): Promise<ApiResult> {
	const { format } = ownSerie({ pathName }).userData ?? {};
	const answer = await changeOwn(
		pathName,
		'userData',
		(data) => withWishes(data, volumes, wished),
		() =>
			wished
				? addToWishlist({ pathName, digitalVolumesToAdd: [...volumes] })
				: removeFromWishlist({ pathName, digitalVolumesToRemove: [...volumes] })
	);
	// The service puts the series into the library.
	if (!answer.error && wished && !format?.includes('digital')) await askUserData(pathName);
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

/** Votes for a series; 0 takes the vote back, and the review that it is part of. */
export const setVote = (pathName: string, vote: number) =>
	vote === 0
		? removeReview(pathName, ownSerie({ pathName }).review?._id)
		: saveReview(pathName, { vote });

/** Writes the user's review of a series, or changes what is given of it. */
export const saveReview = (
	pathName: string,
	content: { vote: number; title?: string; text?: string }
) =>
	actOnReview(pathName, async () => {
		const wasWritten = Boolean(ownSerie({ pathName }).review?.text);
		const answer = await changeOwn(
			pathName,
			'review',
			(review) => ({ ...review, ...content }),
			() => createReview({ ...content, pathName })
		);
		if (answer.error) return answer;
		const review = { ...ownSerie({ pathName }).review, ...answer.data };
		const { _id, title, text, vote } = review;
		learnOwn(pathName, { review }, performance.now());
		reviews.learn(_id, { title, text, vote }, performance.now());
		if (content.text && !wasWritten) count(serieCounts, pathName, 'reviews', 1);
		tell('review', { pathName, reviewId: _id, review });
		return answer;
	});

export const removeReview = (pathName: string, reviewId = '') =>
	actOnReview(pathName, async () => {
		const wasWritten = Boolean(ownSerie({ pathName }).review?.text);
		const answer = await changeOwn(
			pathName,
			'review',
			() => ({}),
			() => deleteReview({ reviewId })
		);
		if (answer.error) return answer;
		if (wasWritten) count(serieCounts, pathName, 'reviews', -1);
		tell('review', { pathName, reviewId });
		return answer;
	});

const actOnReview = (pathName: string, save: () => Promise<ApiResult>) =>
	act(`vote ${pathName}`, {
		waits: true,
		save: async () => {
			const answer = await save();
			// The library's record holds the vote too.
			if (!answer.error) void askUserData(pathName);
			return answer;
		}
	});
