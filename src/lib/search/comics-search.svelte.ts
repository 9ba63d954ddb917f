import { get } from 'svelte/store';
import { inFormat } from '#lib/comics/filters/search-criteria.ts';
import type { Availability } from '#lib/comics/filters/search-data.ts';
import { season } from '#lib/comics/season/season.svelte.ts';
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

/** Series search by title or author, limited to the selected format. */
export class ComicsSearch {
	readonly results = new SeriesResults(undefined, SCREENFUL);
	/** Defaults to the format that the user selected last. */
	format = $state(get(userSearch).availability as Availability);
	/** Number of matching series that are excluded by the selected format. */
	hidden = $state(0);
	#text: string | undefined;
	#hasAdvanced = false;

	/** Displays a selection of series if `text` is empty. */
	find(text: string): void {
		if (text === this.#text) return;
		this.#text = text;
		if (text) this.#search();
		// Random presets need the series index on the device, because the service doesn't support all of
		// them.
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
		// A mistyped title has only fuzzy matches; `sure` counts the exact ones.
		this.hidden = all.sure > 0 ? all.sure - chosen.sure : all.length - chosen.length;
	});

	#search(): void {
		const text = this.#text ?? '';
		this.results.search(text, { ...BY_POPULARITY, ...inFormat(this.format) });
		if (this.#hasAdvanced || (!text && this.format === 'all')) return;
		this.#hasAdvanced = season.advanceChallenges(text ? 'advsearch' : 'availability');
	}
}
