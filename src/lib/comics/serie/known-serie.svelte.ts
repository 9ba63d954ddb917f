import { fromStore } from 'svelte/store';
import {
	getSerie,
	getSerieCounts,
	getSerieVolumes,
	type SeriePopup
} from '#lib/core/api/series.ts';
import { serieCounts } from '#lib/core/saving/cached-records.ts';
import {
	SIMULPUB_VOLUME,
	type LibraryUserData,
	type Serie,
	type Volume
} from '#lib/core/records.ts';
import { flattenChapters, isBought, isWished } from '#lib/core/series.ts';
import * as stores from '#lib/core/stores.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { findSeries } from '../series-index/series-index.ts';
import {
	loadIsFollowing,
	loadOwnReview,
	cacheUserRecord,
	cachedSerie,
	type OwnSerie
} from './user-records.ts';
import { loadSerieDetails, recordOf } from './serie-details.ts';

const PARTNER_BRAND = 'Mirovale';

const logged = fromStore(stores.logged);
const subscribed = fromStore(stores.subscribed);
const user = fromStore(stores.user);
const userId = fromStore(stores.userId);

/**
 * A series with the user's data. Starts with the record from the local index and loads the rest from the
 * service.
 */
export class KnownSerie {
	readonly pathName: string;
	/** Replaced as a whole by `update`, so that one change triggers one render. */
	#record: Serie = $state.raw()!;
	/** True once title and cover are available. */
	known = $state(false);
	/** ID of the user for whom the service's record is loaded; empty for a guest. */
	#loadedFor = $state<string>();
	failed = $state(false);
	/** True if the service doesn't have the series. */
	missing = $state(false);
	volumesFailed = $state(false);
	/** True while the user's vote and follow status are being loaded. */
	loadingUserExperience = $state(false);

	constructor(pathName: string) {
		this.pathName = pathName;
		const { record, known } = recordOf(pathName);
		this.#record = record;
		this.known = known;
	}

	get record(): Serie {
		return this.#record;
	}

	// Getters instead of `$derived`, because the object can outlive the component that created it.

	/** True once the details that aren't in the local index are loaded. */
	get hasDetails(): boolean {
		return this.#loadedFor !== undefined;
	}
	/** True once the details and the current user's library record are loaded. */
	get ready(): boolean {
		return this.#loadedFor === userId.current;
	}
	/** The signed-in user's records of the series. */
	get own(): Partial<OwnSerie> {
		return cachedSerie(this.#record);
	}
	/** Library record; empty if the series isn't in the library. */
	get userData(): LibraryUserData {
		return this.own.userData ?? {};
	}
	get inLibrary(): boolean {
		return Boolean(this.userData.format?.length);
	}
	/** Numbers of reviews and board posts. */
	get counts() {
		return serieCounts.get(this.pathName);
	}
	/** Whether it is known which volumes the user owns. Until then, no volume can be offered for sale. */
	get #ownIsKnown(): boolean {
		return !logged.current || this.failed || this.own.userData !== undefined;
	}
	/**
	 * Volumes without the pseudo volume for simultaneous publication. Undefined until the volumes and the
	 * user's record are loaded.
	 */
	get volumes(): Volume[] | undefined {
		if (!this.#ownIsKnown) return undefined;
		return this.#record.volumes?.filter(({ number }) => number !== SIMULPUB_VOLUME);
	}
	get simulpubVolume(): Volume | undefined {
		return this.#record.volumes?.find(({ number }) => number === SIMULPUB_VOLUME);
	}
	get chaptersList() {
		return flattenChapters(this.#record.volumes ?? [], this.userData);
	}
	get isMiro(): boolean {
		const { publisher, editors } = this.#record;
		// Without `publisher`, the record comes from the local index, whose `editors` include previous
		// publishers.
		const [editor, ...others] = publisher ? [publisher.name] : editors;
		return editor === PARTNER_BRAND && others.length === 0;
	}
	/** Whether the user can read the series under the subscription. */
	get subscribed(): boolean {
		return Boolean(this.#record.subscription && subscribed.current);
	}
	get allBought(): boolean {
		const { volumes = [] } = this;
		return volumes.length > 0 && volumes.every(({ number }) => this.isOwned(number));
	}
	/** Whether the user may have chapters that can be downloaded. */
	get downloadable(): boolean {
		return Boolean(this.userData.purchased?.length) || this.subscribed;
	}
	/** Whether the user's account owns one of the publishers. */
	get userIsEditor(): boolean {
		const roles = user.current.editors ?? [];
		return roles.some(
			({ role, editor }) => role === 'owner' && this.#record.editors.includes(editor.name)
		);
	}

	isOwned = (volume: number) => isBought(this.userData, volume);
	isWished = (volume: number) => isWished(this.userData, volume);

	update(changes: Partial<Serie>): void {
		this.#record = { ...this.#record, ...changes };
	}

	/** Loads details and volumes of the series, with the user's library record. */
	async loadShelf(): Promise<void> {
		this.failed = this.missing = false;
		await Promise.all([this.#loadDetails(), this.loadVolumes()]);
	}

	/** Loads all data in parallel. Each part is displayed when it arrives. */
	async load(): Promise<void> {
		const details = this.#loadDetails();
		await Promise.all([details, this.loadVolumes(), this.#loadOwn(details)]);
	}

	/** Loads all data with one request, if the local index isn't available. */
	async loadWhole(): Promise<void> {
		const whole = this.#loadWhole();
		await Promise.all([whole, this.#loadOwn(whole)]);
	}

	async #loadOwn(details: Promise<void>): Promise<void> {
		if (!logged.current) return;
		this.loadingUserExperience = true;
		const id = details.then(() => this.#record._id);
		await Promise.all([loadOwnReview(this.pathName), loadIsFollowing(this.pathName, id)]);
		this.loadingUserExperience = false;
	}

	async #loadWhole(): Promise<void> {
		this.failed = this.missing = this.volumesFailed = false;
		const [requestedAt, requestedBy] = [performance.now(), userId.current];
		const answer = await getSerie(this.pathName);
		// After a sign-in, the response to the guest's request lacks the user's library record.
		if (requestedBy !== userId.current) return this.#loadWhole();
		if (answer.error) {
			this.missing = answer.statusCode === 404;
			this.failed = this.volumesFailed = true;
			return;
		}
		this.#take(answer.data, requestedAt);
		this.known = true;
	}

	#take(details: Partial<Serie & SeriePopup>, requestedAt: number): void {
		const { userData = {}, wishDigital, wishPaper, ...record } = details;
		cacheUserRecord(this.pathName, { userData, wishDigital, wishPaper }, requestedAt);
		this.update(record);
		this.#loadedFor = userId.current;
	}

	async #loadDetails(): Promise<void> {
		const [requestedAt, requestedBy] = [performance.now(), userId.current];
		const details = loadSerieDetails(this.pathName);
		if (!this.known) await this.#find();
		const answer = await details;
		if (requestedBy !== userId.current) return this.#loadDetails();
		// Neither the local index nor the search contains series that are no longer listed.
		if (!answer.error && !this.known) return this.#loadWhole();
		if (answer.error) {
			this.missing = answer.statusCode === 404;
			this.failed = true;
			return;
		}
		this.#take(answer.data, requestedAt);
	}

	/**
	 * Searches for the series, which is faster than loading its details, in case the local index doesn't
	 * contain it yet.
	 */
	async #find(): Promise<void> {
		const [found] = await findSeries([this.pathName]);
		if (!found) return;
		// Keeps editions and volumes, which may have been loaded first.
		const { editions, volumes } = this.#record;
		this.#record = { ...found, editions, volumes };
		this.known = true;
	}

	/** Can be called again after an error. */
	async loadVolumes(): Promise<void> {
		this.volumesFailed = false;
		const answer = await getSerieVolumes(this.pathName);
		if (!answer.error) this.update(answer.data);
		// Ignores the error if another request has loaded the volumes.
		this.volumesFailed = !this.#record.volumes;
	}

	async loadCounts(): Promise<void> {
		const requestedAt = performance.now();
		const answer = await getSerieCounts({ pathName: this.pathName });
		if (answer.error) showGenericError();
		else serieCounts.store(this.pathName, answer.data, requestedAt);
	}
}
