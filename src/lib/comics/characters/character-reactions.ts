/** The user's reactions to characters, shared by all cards. */
import { get } from 'svelte/store';
import { runFormAction, isSecondTap } from '#lib/core/saving/actions.svelte.ts';
import {
	getCharacterReactions,
	getCharacters,
	removeCharacterReaction,
	setCharacterReaction
} from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import type { Character, ListRequest, Page, Reaction } from '#lib/core/records.ts';
import { RecordCache } from '#lib/core/saving/record-cache.svelte.ts';
import { logged } from '#lib/core/stores.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';

/** Returns the URL of a reaction's image. "like" is displayed as a heart. */
export const faceOf = (reaction: Reaction) =>
	`/images/emojis/${reaction === 'like' ? 'love' : reaction}.svg`;

const records = new RecordCache<Pick<Character, 'userReaction'>>();

export const reactionTo = (character: Character) =>
	records.get(character._id, character).userReaction;

/** Loads a page of characters. The user's reactions are added later, to display the cards sooner. */
export async function searchCharacters(request: ListRequest): Promise<ApiResult<Page<Character>>> {
	const answer = await getCharacters(request);
	if (!answer.error && answer.data.page.length > 0 && get(logged)) {
		void loadReactions(answer.data.page.map(({ _id }) => _id));
	}
	return answer;
}

async function loadReactions(ids: string[]): Promise<void> {
	const requestedAt = performance.now();
	const answer = await getCharacterReactions(ids);
	if (answer.error) return;
	const reactions = new Map(answer.data.map(({ entityId, value }) => [entityId, value]));
	for (const id of ids) records.store(id, { userReaction: reactions.get(id) }, requestedAt);
}

/** Sets the user's reaction. Choosing the current one again removes it. */
export async function reactTo(character: Character, tapped: Reaction) {
	const { _id } = character;
	if (isSecondTap(`react ${_id} ${tapped}`)) return;
	const next = reactionTo(character) === tapped ? undefined : tapped;
	const save = () => (next ? setCharacterReaction(next, _id) : removeCharacterReaction(_id));
	await runFormAction({
		save: () =>
			records.change(
				_id,
				'userReaction',
				() => next,
				() => enqueue(`react ${_id}`, save)
			)
	});
}
