import { get } from 'svelte/store';
import { inFormat } from '#lib/comics/filters/search-criteria.ts';
import type { Availability } from '#lib/comics/filters/search-data.ts';
import { randomDiscoverPreset } from '#lib/comics/series-index/series-index.ts';
import { SCREENFUL, SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { savePreference, USER_SEARCH_KEY } from '#lib/core/preferences.ts';
import { seriesSearchReady, userSearch } from '#lib/core/stores.ts';
import { advanceChallenges } from '#lib/core/advance-challenges.ts';

const BY_POPULARITY = { sort: { field: 'popularity', direction: 'asc' } };

/** Series by title or author, in the format that the user reads. */
export class ComicsSearch {
	readonly results = new SeriesResults(undefined, SCREENFUL);
	#text: string | undefined;
	#hasAdvanced = false;

	/** Without a text, something to look around in. */
	find(text: string): void {
		if (text === this.#text) return;
		this.#text = text;
		if (text) this.#search();
		// The service doesn't know all of the presets.
		else this.results.search('', get(seriesSearchReady) ? randomDiscoverPreset() : BY_POPULARITY);
	}

	choose(availability: string): void {
		userSearch.set({ availability });
		void savePreference(USER_SEARCH_KEY, { availability });
		this.#search();
	}

	#search(): void {
		const text = this.#text ?? '';
		const { availability } = get(userSearch);
		this.results.search(text, { ...BY_POPULARITY, ...inFormat(availability as Availability) });
		if (this.#hasAdvanced || (!text && availability === 'all')) return;
		this.#hasAdvanced = advanceChallenges(text ? 'advsearch' : 'availability');
	}
}
