import { get } from 'svelte/store';
import { saveProfile } from '#lib/core/api/users.ts';
import { ofUser } from '#lib/core/belongings.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { Character, Serie } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

export interface FavoriteLists {
	favoriteSeries?: Serie[];
	favoriteCharacters?: Character[];
}

/** What the service didn't take: their editors open with it again. */
export const unsavedFavorites = ofUser<FavoriteLists>({});

/** Shows them on the profile at once. */
export async function saveFavorites<Name extends keyof FavoriteLists>(
	name: Name,
	list: NonNullable<FavoriteLists[Name]>
): Promise<void> {
	const before = get(user)[name];
	const show = (shown = before) => user.update((record) => ({ ...record, [name]: shown }));
	show(list);
	const { error } = await saveProfile({
		[name]: list.map((item) => ('pathName' in item ? item.pathName : item._id))
	});
	unsavedFavorites.update((lists) => ({ ...lists, [name]: error ? list : undefined }));
	if (!error) return;
	show();
	showGenericError();
}
