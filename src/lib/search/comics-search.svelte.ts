import { get } from 'svelte/store';
import { inFormat } from '#lib/comics/filters/search-criteria.ts';
import type { Availability } from '#lib/comics/filters/search-data.ts';
import {
	BY_POPULARITY,
	indexReady,
	randomDiscoverPreset,
	seriesIndex
} from '#lib/comics/series-index/series-index.ts';
import { SCREENFUL, SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { debounce } from '#lib/core/helpers.ts';
import { savePreference, USER_SEARCH_KEY } from '#lib/core/preferences.ts';
import { seriesSearchReady, userSearch } from '#lib/core/stores.ts';
import { advanceChallenges } from '#lib/core/advance-challenges.ts';

/** Series by title or author, in the format that the user reads. */
export class ComicsSearch {
	readonly results = new SeriesResults(undefined, SCREENFUL);
	/** Begins as chosen last. Whoever comes back to a search finds it in its own. */
	format = $state(get(userSearch).availability as Availability);
	/** How many series hold the text, but not in the chosen format. */
	hidden = $state(0);
	#text: string | undefined;
	#hasAdvanced = false;

	/** Without a text, something to look around in. */
	find(text: string): void {
		if (text === this.#text) return;
		this.#text = text;
		if (text) this.#search();
		// The service doesn't know all of the presets.
		else this.results.search('', get(seriesSearchReady) ? randomDiscoverPreset() : BY_POPULARITY);
		this.#countHidden();
	}

	choose(availability: string): void {
		this.format = availability as Availability;
		userSearch.set({ availability });
		void savePreference(USER_SEARCH_KEY, { availability });
		this.#search();
		this.#countHidden();
	}

	readonly #countHidden = debounce(async () => {
		await indexReady;
		const text = this.#text;
		if (!text) return void (this.hidden = 0);
		const all = seriesIndex.find(text, inFormat('all'));
		const chosen = seriesIndex.find(text, inFormat(this.format));
		// Of a mistyped title there are guesses alone.
		this.hidden = all.sure > 0 ? all.sure - chosen.sure : all.length - chosen.length;
	});

	#search(): void {
		const text = this.#text ?? '';
		this.results.search(text, { ...BY_POPULARITY, ...inFormat(this.format) });
		if (this.#hasAdvanced || (!text && this.format === 'all')) return;
		this.#hasAdvanced = advanceChallenges(text ? 'advsearch' : 'availability');
	}
}
