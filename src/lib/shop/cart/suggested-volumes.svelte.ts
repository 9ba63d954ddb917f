import { onChange } from '#lib/core/changes.ts';
import type { CartEntry } from '#lib/core/records.ts';
import { suggestionSources, type SuggestionSource } from './suggestion-sources.ts';

/** Volumes that the user may want in the cart, by series. */
export class SuggestedVolumes {
	/** Nothing until they have arrived. */
	entries = $state.raw<readonly CartEntry[]>();
	failed = $state(false);
	readonly #source: SuggestionSource;
	#request = 0;

	constructor(source: SuggestionSource) {
		this.#source = source;
	}

	/** Asks for them anew, now and after each change, until the returned function is called. */
	follow(): () => void {
		void this.load();
		const topics =
			this.#source === 'wishlist' ? (['library', 'purchase'] as const) : ['purchase' as const];
		const stops = topics.map((topic) => onChange(topic, () => this.load()));
		return () => stops.forEach((stop) => stop());
	}

	async load(): Promise<void> {
		const request = ++this.#request;
		this.failed = false;
		const entries = await suggestionSources[this.#source]();
		if (request !== this.#request) return;
		this.failed = !entries && !this.entries;
		this.entries = entries ?? this.entries;
	}
}
