import { get } from 'svelte/store';
import { getFriends } from '#lib/core/api/users.ts';
import { debounce } from '#lib/core/helpers.ts';
import type { UserSummary } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';

const PAUSE_MS = 350;

/** The user's friends whose name holds what is typed. */
export class FriendSearch {
	/** After a failed search those found before. */
	friends = $state.raw<readonly UserSummary[]>([]);
	#latest = '';

	find(term: string): void {
		this.#latest = term;
		this.#ask(term);
	}

	#ask = debounce(async (term: string) => {
		if (!get(logged)) return;
		const { username = '' } = get(user);
		const answer = await getFriends({ username, filter: { username: term } });
		if (!answer.error && term === this.#latest) this.friends = answer.data.page;
	}, PAUSE_MS);
}
