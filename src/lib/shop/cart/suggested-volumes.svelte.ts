import { refreshWhileShown } from '#lib/core/lists/refresh-while-shown.svelte.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import type { CartEntry } from '#lib/core/records.ts';
import { suggestionSources, type SuggestionSource } from './suggestion-sources.ts';

/** Suggested volumes for the cart, grouped by series. */
export class SuggestedVolumes {
	#entries = $state.raw<readonly CartEntry[]>();
	failed = $state(false);
	readonly #source: SuggestionSource;
	#changes = $state(0);
	readonly #refreshWhileShown = refreshWhileShown(
		() => this.#changes >= 0,
		() => this.load()
	);
	#request = 0;

	constructor(source: SuggestionSource) {
		this.#source = source;
		subscribeWeakly(this, 'purchase', () => this.#changes++);
		if (source === 'wishlist') subscribeWeakly(this, 'library', () => this.#changes++);
	}

	/** Undefined until loaded. */
	get entries(): readonly CartEntry[] | undefined {
		this.#refreshWhileShown();
		return this.#entries;
	}

	async load(): Promise<void> {
		const request = ++this.#request;
		this.failed = false;
		const entries = await suggestionSources[this.#source]();
		if (request !== this.#request) return;
		this.failed = !entries && !this.#entries;
		this.#entries = entries ?? this.#entries;
	}
}
