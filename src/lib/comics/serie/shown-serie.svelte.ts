import { goto } from '$app/navigation';
import { getContext, setContext } from 'svelte';
import { SvelteSet } from 'svelte/reactivity';
import { fromStore, get } from 'svelte/store';
import { addCalendarInterest, removeCalendarInterest } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { addWish } from '#lib/core/api/series.ts';
import {
	addSerieToLibrary,
	addToWishlist,
	removeFromWishlist,
	removeSerieFromLibrary,
	updateLibraryStatus
} from '#lib/core/api/users.ts';
import { openPopup } from '#lib/core/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import {
	SIMULPUB_VOLUME,
	type Chapter,
	type LibraryFormat,
	type ReadingStatus,
	type Volume
} from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { routes } from '#lib/core/routes.ts';
import { KnownSerie } from './known-serie.svelte.ts';
import { judgeReading } from './reading-verdict.ts';
import { startOf } from './reading-start.ts';
import { accessTo } from './volume-access.ts';

/** Buttons hand on the second tap of a double tap up to this long after the first. */
const DOUBLE_TAP_MS = 600;

/**
 * The one truth of a series that is open, and what the user does to it. Every tab reads it, and every
 * change of a tab goes through it.
 */
export class ShownSerie extends KnownSerie {
	/** What the user tapped and cannot read yet; `SeriePopups` says why. */
	closed = $state.raw<{ verdict: 'buy' | 'wait'; volume: Volume; releaseDate?: string }>();
	#running = new SvelteSet<string>();
	#lastTap = { action: '', time: -DOUBLE_TAP_MS };

	isRunning = (action: string) => this.#running.has(action);

	/**
	 * Does what a tap asks for, and tells whether it was done. Guests are asked to sign in; taps
	 * during the same action are ignored; a failure is told to the user.
	 */
	async act(action: string, work: () => Promise<ApiResult>): Promise<boolean> {
		if (!get(stores.logged)) {
			void openPopup('showPopupLogin');
			return false;
		}
		if (this.#running.has(action)) return false;
		this.#running.add(action);
		try {
			// What arrives late must not undo the change.
			await this.details;
			const { error } = await work();
			if (error) showGenericError();
			return !error;
		} finally {
			this.#running.delete(action);
		}
	}

	/** Tells whether a tap ends a double tap, and so would undo what the first one did. */
	isSecondTap(action: string): boolean {
		const last = this.#lastTap;
		this.#lastTap = { action, time: performance.now() };
		return action === last.action && this.#lastTap.time - last.time < DOUBLE_TAP_MS;
	}

	/** Like `act`, but a double tap counts once. */
	async actOnce(action: string, work: () => Promise<ApiResult>): Promise<boolean> {
		return !this.isSecondTap(action) && this.act(action, work);
	}

	/** Opens the reader at a volume, or at one of its chapters, if the user may read there. */
	async read(volume: Volume, chapter?: Chapter): Promise<void> {
		if (!get(stores.logged)) return openPopup('showPopupLogin');
		// Chapters that come out one by one are judged by the reader itself, once they are out.
		const isSimulpub = volume.number === SIMULPUB_VOLUME;
		if (isSimulpub) chapter ??= volume.chapters[0];
		const { releaseDate, preorder } =
			isSimulpub && chapter ? { ...chapter, preorder: false } : volume;
		const verdict = judgeReading(
			{ releaseDate, preorder, free: isSimulpub || (chapter ?? volume.chapters[0])?.free },
			accessTo(this, volume)
		);
		if (verdict !== 'read') this.closed = { verdict, volume, releaseDate };
		else await goto(routes.reader(this.pathName, startOf(volume, chapter, this.userData.progress)));
	}

	toggleFollow(): Promise<boolean> {
		return this.actOnce('follow', async () => {
			const following = !this.record.favorite;
			this.update({ favorite: following });
			const topicId = this.record._id ?? '';
			const answer = await (following ? addCalendarInterest : removeCalendarInterest)({ topicId });
			if (answer.error) this.update({ favorite: !following });
			else showNotice(get(t)('ctx.popup.overview.favorite', { following }));
			return answer;
		});
	}

	setStatus(status: ReadingStatus): Promise<boolean> {
		return this.act('status', async () => {
			const answer = await updateLibraryStatus({ seriesPath: this.pathName, status });
			if (!answer.error) this.updateUserData({ status });
			return answer;
		});
	}

	addToLibrary(format: LibraryFormat): Promise<boolean> {
		return this.act('library', async () => {
			const answer = await addSerieToLibrary({ seriesPath: this.pathName, format });
			return answer.error ? answer : this.reloadUserData();
		});
	}

	removeFromLibrary(format: LibraryFormat): Promise<boolean> {
		return this.act('library', async () => {
			const answer = await removeSerieFromLibrary({ seriesPath: this.pathName, format });
			if (!answer.error) this.update({ userData: answer.data });
			return answer;
		});
	}

	/** Tells the service that the user would like an edition that doesn't exist. */
	wishFormat(wishFormat: 'wishDigital' | 'wishPaper'): Promise<boolean> {
		return this.act(wishFormat, async () => {
			const answer = await addWish({ seriesPath: this.pathName, wishFormat });
			if (!answer.error) this.update({ [wishFormat]: true });
			return answer;
		});
	}

	/** Puts a digital volume on the wishlist, or takes it off. */
	toggleVolumeWish(volume: number): Promise<boolean> {
		const { pathName } = this;
		return this.actOnce(`wish ${volume}`, async () => {
			const wished = !this.isWished(volume);
			this.#markWished(volume, wished);
			const answer = await (wished
				? addToWishlist({ pathName, digitalVolumesToAdd: [volume] })
				: removeFromWishlist({ pathName, digitalVolumesToRemove: [volume] }));
			if (answer.error) this.#markWished(volume, !wished);
			else if (wished) {
				showNotice(get(t)('ctx.wishlist.added'));
				// The service puts the series into the library.
				if (!this.userData.format?.includes('digital')) await this.reloadUserData();
			}
			return answer;
		});
	}

	#markWished(volume: number, wished: boolean): void {
		const { wishlist = {} } = this.userData;
		const others = (wishlist.digital ?? []).filter((number) => number !== volume);
		this.updateUserData({
			wishlist: { ...wishlist, digital: wished ? [...others, volume] : others }
		});
	}
}

const KEY = Symbol('open series');

/** Hands a series, or that of a path, to all components below the one that calls this. */
export function provideSerie(opened: ShownSerie | string): ShownSerie {
	const serie = setContext(KEY, typeof opened === 'string' ? new ShownSerie(opened) : opened);
	const purchase = fromStore(stores.purchaseStatus);
	let before = purchase.current;
	$effect(() => {
		if (purchase.current === 'success' && before !== 'success') void serie.reloadUserData();
		before = purchase.current;
	});
	return serie;
}

export const getShownSerie = () => getContext<ShownSerie>(KEY);
