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

/** What is known of a series: by the index at once, then by the service, and of the user's side. */
export class KnownSerie {
	readonly pathName: string;
	/** All that is known so far; changed as a whole, through `update`. */
	#record: Serie = $state.raw()!;
	/** It has a title and a cover to show. */
	known = $state(false);
	/** The service has told what only it knows. */
	ready = $state(false);
	failed = $state(false);
	/** The service doesn't have it, or no longer. */
	missing = $state(false);
	volumesFailed = $state(false);
	/** The user's vote, and whether they follow the series, are on their way. */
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

	// Not `$derived`: a series can outlive the component that opened it.

	/** What the user has of it. */
	get own(): Partial<OwnSerie> {
		return cachedSerie(this.#record);
	}
	/** The user's record of the series; empty when it isn't in the library. */
	get userData(): LibraryUserData {
		return this.own.userData ?? {};
	}
	get inLibrary(): boolean {
		return Boolean(this.userData.format?.length);
	}
	/** How many reviews and board posts there are. */
	get counts() {
		return serieCounts.get(this.pathName);
	}
	/** Nothing can be sold before it is known what the user has already. */
	get #ownIsKnown(): boolean {
		return !logged.current || this.failed || this.own.userData !== undefined;
	}
	/**
	 * Without the one that stands for simultaneous publication; nothing until they have arrived, and
	 * with them what the user has.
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
		// The index names earlier publishers too, and doesn't tell which is the present one.
		const [editor, ...others] = publisher ? [publisher.name] : editors;
		return editor === PARTNER_BRAND && others.length === 0;
	}
	/** The series is open to the user through the subscription. */
	get subscribed(): boolean {
		return Boolean(this.#record.subscription && subscribed.current);
	}
	get allBought(): boolean {
		const { volumes = [] } = this;
		return volumes.length > 0 && volumes.every(({ number }) => this.isOwned(number));
	}
	/** The user may have chapters of it that can be kept on the device. */
	get downloadable(): boolean {
		return Boolean(this.userData.purchased?.length) || this.subscribed;
	}
	/** The user owns one of its publishers. */
	get userIsEditor(): boolean {
		const roles = user.current.editors ?? [];
		return roles.some(
			({ role, editor }) => role === 'owner' && this.#record.editors.includes(editor.name)
		);
	}

	isOwned = (volume: number) => isBought(this.userData, volume);
	isWished = (volume: number) => isWished(this.userData, volume);

	/** Lays what has been learnt over the record. */
	update(changes: Partial<Serie>): void {
		this.#record = { ...this.#record, ...changes };
	}

	/** Asks for what there is of it, and what the user has. */
	async loadShelf(): Promise<void> {
		this.failed = this.missing = false;
		await Promise.all([this.#loadDetails(), this.loadVolumes()]);
	}

	/** Asks for everything at once; each answer shows as soon as it is there. */
	async load(): Promise<void> {
		const details = this.#loadDetails();
		await Promise.all([details, this.loadVolumes(), this.#askOwn(details)]);
	}

	/** Asks for everything with one call, for whoever comes without an index on the device. */
	async loadWhole(): Promise<void> {
		const whole = this.#loadWhole();
		await Promise.all([whole, this.#askOwn(whole)]);
	}

	async #askOwn(details: Promise<void>): Promise<void> {
		if (!logged.current) return;
		this.loadingUserExperience = true;
		const id = details.then(() => this.#record._id);
		await Promise.all([loadOwnReview(this.pathName), loadIsFollowing(this.pathName, id)]);
		this.loadingUserExperience = false;
	}

	async #loadWhole(): Promise<void> {
		this.failed = this.missing = this.volumesFailed = false;
		const requestedAt = performance.now();
		const answer = await getSerie(this.pathName);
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
		this.ready = true;
	}

	async #loadDetails(): Promise<void> {
		const requestedAt = performance.now();
		const details = loadSerieDetails(this.pathName);
		if (!this.known) await this.#find();
		const answer = await details;
		if (answer.error || !this.known) {
			this.missing = answer.error && answer.statusCode === 404;
			this.failed = true;
			return;
		}
		this.#take(answer.data, requestedAt);
	}

	/** Lists know a series that the index doesn't have yet, and answer sooner than its own call. */
	async #find(): Promise<void> {
		const [found] = await findSeries([this.pathName]);
		if (!found) return;
		// These may have arrived before the series itself.
		const { editions, volumes } = this.#record;
		this.#record = { ...found, editions, volumes };
		this.known = true;
	}

	/** Again, when it failed before. */
	async loadVolumes(): Promise<void> {
		this.volumesFailed = false;
		const answer = await getSerieVolumes(this.pathName);
		if (!answer.error) this.update(answer.data);
		// An earlier call can fail after a later one has brought them.
		this.volumesFailed = !this.#record.volumes;
	}

	async loadCounts(): Promise<void> {
		const requestedAt = performance.now();
		const answer = await getSerieCounts({ pathName: this.pathName });
		if (answer.error) showGenericError();
		else serieCounts.store(this.pathName, answer.data, requestedAt);
	}
}
