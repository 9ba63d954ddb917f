import { goto } from '$app/navigation';
import { getContext, setContext } from 'svelte';
import { SvelteSet } from 'svelte/reactivity';
import { fromStore, get } from 'svelte/store';
import {
	addCalendarInterest,
	getCalendarInterests,
	removeCalendarInterest
} from '#lib/core/api/catalogue.ts';
import { getMyReview } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import {
	addWish,
	getSerieCounts,
	getSerieVolumes,
	getUserLibrarySerie
} from '#lib/core/api/series.ts';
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
	type LibraryUserData,
	type ReadingStatus,
	type Serie,
	type Volume
} from '#lib/core/records.ts';
import { flattenChapters, readerPath } from '#lib/core/series.ts';
import * as stores from '#lib/core/stores.ts';
import { showGenericError, showNativeToast } from '#lib/core/toast.ts';
import { findSeries } from '#lib/search/index/series-index.ts';
import { judgeReading } from './reading-gate.ts';
import { startOf } from './reading-start.ts';
import { askDetails, recordOf } from './serie-details.ts';
import { accessTo } from './volumes/volume-access.ts';

const PARTNER_BRAND = 'Mirovale';

const subscriptions = fromStore(stores.subscriptions);
const user = fromStore(stores.user);

/**
 * The one truth of a series that is open: what the index knows at once, what the service adds, and
 * the user's side. Every tab reads it, and every change of a tab goes through it.
 */
export class OpenSerie {
	readonly pathName: string;
	/** All that is known so far; changed as a whole, through `update`. */
	#record: Serie = $state.raw()!;
	/** It has a title and a cover to show. */
	known = $state(false);
	/** The service has told what only it knows. */
	ready = $state(false);
	failed = $state(false);
	/** How many reviews and board posts there are. */
	counts = $state.raw<{ reviews: number; comments: number }>();
	volumesFailed = $state(false);
	/** What the user tapped and cannot read yet; `SeriePopups` says why. */
	closed = $state.raw<{ verdict: 'buy' | 'wait'; volume: Volume; releaseDate?: string }>();
	#running = new SvelteSet<string>();
	#details: Promise<void> | undefined;

	constructor(pathName: string) {
		this.pathName = pathName;
		const { record, known } = recordOf(pathName);
		this.#record = record;
		this.known = known;
	}

	get record(): Serie {
		return this.#record;
	}

	// Not `$derived`: a series can outlive the component that opened it.

	/** The user's record of the series; empty when it isn't in the library. */
	get userData(): LibraryUserData {
		return this.#record.userData ?? {};
	}
	/** Without the one that stands for simultaneous publication; nothing until they have arrived. */
	get volumes(): Volume[] | undefined {
		return this.#record.volumes?.filter(({ number }) => number !== SIMULPUB_VOLUME);
	}
	get simulpubVolume(): Volume | undefined {
		return this.#record.volumes?.find(({ number }) => number === SIMULPUB_VOLUME);
	}
	get chaptersList() {
		return flattenChapters(this.#record.volumes ?? [], this.userData);
	}
	get isMiro(): boolean {
		const [editor, ...others] = this.#record.editors;
		return editor === PARTNER_BRAND && others.length === 0;
	}
	/** The series is open to the user through the subscription. */
	get subscribed(): boolean {
		return Boolean(this.#record.subscription && subscriptions.current[0]?.active);
	}
	get allBought(): boolean {
		const bought = this.userData.purchased?.length ?? 0;
		return bought > 0 && bought === this.volumes?.length;
	}
	/** The user owns one of its publishers. */
	get userIsEditor(): boolean {
		const roles = user.current.editors ?? [];
		return roles.some(
			({ role, editor }) => role === 'owner' && this.#record.editors.includes(editor.name)
		);
	}

	isOwned = (volume: number) =>
		this.userData.purchased?.some((entry) => entry.volume === volume) ?? false;
	isWished = (volume: number) => this.userData.wishlist?.digital?.includes(volume) ?? false;

	/** Lays what has been learnt or changed over the record. */
	update(changes: Partial<Serie>): void {
		this.#record = { ...this.#record, ...changes };
	}

	updateUserData(changes: LibraryUserData): void {
		this.update({ userData: { ...this.userData, ...changes } });
	}

	/** Asks for everything at once; each answer shows as soon as it is there. */
	async load(): Promise<void> {
		this.#details = this.#loadDetails();
		await Promise.all([this.#details, this.loadVolumes(), this.#loadReview(), this.#loadFollow()]);
	}

	async #loadDetails(): Promise<void> {
		const { pathName } = this;
		const [answer, [found]] = await Promise.all([
			askDetails(pathName),
			this.known ? [this.#record] : findSeries([pathName])
		]);
		if (answer.error || !found) {
			this.failed = true;
			return;
		}
		const { editions, volumes } = this.#record;
		this.#record = {
			...(this.known ? this.#record : { ...found, ...this.#marks(), editions, volumes }),
			...answer.data,
			userData: answer.data.userData ?? {}
		};
		this.known = this.ready = true;
	}

	/** What may have arrived before the series itself. */
	#marks(): Partial<Serie> {
		const { userReview, favorite } = this.#record;
		return { userReview, favorite };
	}

	/** Again, when it failed before. */
	async loadVolumes(): Promise<void> {
		this.volumesFailed = false;
		const answer = await getSerieVolumes(this.pathName);
		if (answer.error) this.volumesFailed = true;
		else this.update(answer.data);
	}

	async loadCounts(): Promise<void> {
		const answer = await getSerieCounts({ pathName: this.pathName });
		if (answer.error) showGenericError();
		else this.counts = answer.data;
	}

	async #loadReview(): Promise<void> {
		const answer = get(stores.logged) ? await getMyReview({ pathName: this.pathName }) : undefined;
		// A vote given meanwhile is newer.
		this.update({
			userReview: this.#record.userReview ?? (answer && !answer.error ? answer.data : {})
		});
	}

	async #loadFollow(): Promise<void> {
		const [answer] = await Promise.all([
			get(stores.logged) ? getCalendarInterests() : undefined,
			this.#details
		]);
		const interests = answer && !answer.error ? answer.data : [];
		this.update({
			favorite: this.#record.favorite ?? interests.some(({ topic }) => topic === this.#record._id)
		});
	}

	/** Reads the user's record anew, after a change whose outcome only the service knows. */
	async reloadUserData(): Promise<ApiResult> {
		const { username = '' } = get(stores.user);
		const answer = await getUserLibrarySerie({ pathName: this.pathName, username });
		if (!answer.error) this.update({ userData: answer.data });
		return answer;
	}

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
			await this.#details;
			const { error } = await work();
			if (error) showGenericError();
			return !error;
		} finally {
			this.#running.delete(action);
		}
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
		else await goto(readerPath(this.pathName, startOf(volume, chapter, this.userData.progress)));
	}

	toggleFollow(): Promise<boolean> {
		return this.act('follow', async () => {
			const following = !this.#record.favorite;
			this.update({ favorite: following });
			showNativeToast(get(t)('ctx.popup.overview.favorite', { following }));
			const topicId = this.#record._id ?? '';
			const answer = await (following ? addCalendarInterest : removeCalendarInterest)({ topicId });
			if (answer.error) this.update({ favorite: !following });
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
		return this.act(`wish ${volume}`, async () => {
			const wished = !this.isWished(volume);
			this.#markWished(volume, wished);
			const answer = await (wished
				? addToWishlist({ pathName, digitalVolumesToAdd: [volume] })
				: removeFromWishlist({ pathName, digitalVolumesToRemove: [volume] }));
			if (answer.error) this.#markWished(volume, !wished);
			else if (wished) {
				showNativeToast(get(t)('ctx.wishlist.added'));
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
export function provideSerie(opened: OpenSerie | string): OpenSerie {
	const serie = setContext(KEY, typeof opened === 'string' ? new OpenSerie(opened) : opened);
	const purchase = fromStore(stores.purchaseStatus);
	let before = purchase.current;
	$effect(() => {
		if (purchase.current === 'success' && before !== 'success') void serie.reloadUserData();
		before = purchase.current;
	});
	return serie;
}

export const getOpenSerie = () => getContext<OpenSerie>(KEY);
