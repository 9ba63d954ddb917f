import { get } from 'svelte/store';
import { KnownSerie } from '#lib/comics/serie/known-serie.svelte.ts';
import { getUserLibrarySerie } from '#lib/core/api/series.ts';
import type { LibraryFormat, LibraryUserData } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** The volumes of one series that somebody wishes for; only one's own can be changed. */
export class SerieWishes {
	readonly serie: KnownSerie;
	readonly isOwn: boolean;
	#chosenTab = $state<LibraryFormat>();
	#username: string;
	#theirs = $state.raw<LibraryUserData>();
	#theirsFailed = $state(false);

	constructor(pathName: string, username: string) {
		this.serie = new KnownSerie(pathName);
		this.isOwn = username === get(user).username;
		this.#username = username;
		void this.load();
	}

	/** What is on paper alone, the series or somebody else's wishes, may only be known later. */
	get tab(): LibraryFormat {
		const { digital, paper } = this.serie.record;
		const theirs = this.#theirs?.wishlist;
		const onPaper = theirs ? theirs.paper?.length && !theirs.digital?.length : paper && !digital;
		return this.#chosenTab ?? (onPaper ? 'paper' : 'digital');
	}
	set tab(tab: LibraryFormat) {
		this.#chosenTab = tab;
	}
	get userData(): LibraryUserData {
		return this.isOwn ? this.serie.userData : (this.#theirs ?? {});
	}
	get ready(): boolean {
		const { ready, record } = this.serie;
		return ready && record.volumes !== undefined && (this.isOwn || this.#theirs !== undefined);
	}
	get failed(): boolean {
		return this.serie.failed || this.serie.volumesFailed || this.#theirsFailed;
	}

	async load(): Promise<void> {
		await Promise.all([this.serie.loadShelf(), this.isOwn || this.#loadTheirs()]);
	}

	async #loadTheirs(): Promise<void> {
		this.#theirsFailed = false;
		const { pathName } = this.serie;
		const answer = await getUserLibrarySerie({ pathName, username: this.#username });
		if (answer.error) this.#theirsFailed = true;
		else this.#theirs = answer.data;
	}
}
