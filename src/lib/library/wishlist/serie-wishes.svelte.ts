import { get } from 'svelte/store';
import { KnownSerie } from '#lib/comics/serie/known-serie.svelte.ts';
import { getUserLibrarySerie } from '#lib/core/api/series.ts';
import type { LibraryFormat, LibraryUserData } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** Wished volumes of one series. Only the signed-in user's own wishes can be changed. */
export class SerieWishes {
	readonly serie: KnownSerie;
	readonly isOwn: boolean;
	#chosenTab = $state<LibraryFormat>();
	#username: string;
	#otherUserData = $state.raw<LibraryUserData>();
	#otherUserFailed = $state(false);

	constructor(pathName: string, username: string) {
		this.serie = new KnownSerie(pathName);
		this.isOwn = username === get(user).username;
		this.#username = username;
		void this.load();
	}

	/**
	 * Defaults to paper if there are only paper volumes, which may not be known until loading has finished.
	 */
	get tab(): LibraryFormat {
		const { digital, paper } = this.serie.record;
		const otherWishlist = this.#otherUserData?.wishlist;
		const onPaper = otherWishlist
			? otherWishlist.paper?.length && !otherWishlist.digital?.length
			: paper && !digital;
		return this.#chosenTab ?? (onPaper ? 'paper' : 'digital');
	}
	set tab(tab: LibraryFormat) {
		this.#chosenTab = tab;
	}
	get userData(): LibraryUserData {
		return this.isOwn ? this.serie.userData : (this.#otherUserData ?? {});
	}
	get ready(): boolean {
		const { ready, record } = this.serie;
		return (
			ready && record.volumes !== undefined && (this.isOwn || this.#otherUserData !== undefined)
		);
	}
	get failed(): boolean {
		return this.serie.failed || this.serie.volumesFailed || this.#otherUserFailed;
	}

	async load(): Promise<void> {
		await Promise.all([this.serie.loadShelf(), this.isOwn || this.#loadOtherUserData()]);
	}

	async #loadOtherUserData(): Promise<void> {
		this.#otherUserFailed = false;
		const { pathName } = this.serie;
		const response = await getUserLibrarySerie({ pathName, username: this.#username });
		if (response.error) this.#otherUserFailed = true;
		else this.#otherUserData = response.data;
	}
}
