import { get } from 'svelte/store';
import { getFriends } from '#lib/core/api/users.ts';
import { debounce, containsText } from '#lib/core/helpers.ts';
import { logged, user } from '#lib/core/stores.ts';
import type { Query } from './rich-text.ts';

const PAUSE_MS = 350;
const MOST_EMOJIS = 8;

/** Autocompletion of friends' usernames after "@" and emojis after ":". */
export interface Suggestion {
	mark: Query['mark'];
	/** Username or emoji. */
	value: string;
	/** Text that is compared with the typed word. */
	name: string;
	image?: string;
}

export class Completion {
	/** Keeps the previous results if a search has failed. */
	#found = $state.raw<readonly Suggestion[]>([]);
	#query = $state.raw<Query>();

	get suggestions(): readonly Suggestion[] {
		const { mark, term = '' } = this.#query ?? {};
		// Filters previous results while a new search is pending. Not for emojis, which have several names.
		return this.#found.filter(
			(one) => one.mark === mark && (mark === ':' || containsText(one.name, term))
		);
	}

	find(query: Query): void {
		this.#query = query;
		if (query.mark === '@') this.#askFriends(query);
		else void this.#findEmojis(query);
	}

	#show(query: Query, found: readonly Suggestion[]): void {
		if (query === this.#query) this.#found = found;
	}

	async #findEmojis(query: Query): Promise<void> {
		const { findEmojis } = await import('./emojis.ts');
		const found = findEmojis(query.term, MOST_EMOJIS);
		this.#show(
			query,
			found.map(({ emoji, name }) => ({ mark: ':', value: emoji, name }))
		);
	}

	#askFriends = debounce(async (query: Query) => {
		if (!get(logged)) return;
		const { username = '' } = get(user);
		const answer = await getFriends({ username, filter: { username: query.term } });
		if (answer.error) return;
		this.#show(
			query,
			answer.data.page
				.filter(({ username }) => username)
				.map(({ username, profileImage }) => ({
					mark: '@',
					value: username,
					name: username,
					image: profileImage
				}))
		);
	}, PAUSE_MS);
}
