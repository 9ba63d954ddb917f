import { hash } from 'node:crypto';
import { AccountRecords, type User } from './accounts/model.ts';
import { CatalogueRecords, type Serie } from './catalogue/model.ts';
import { LibraryRecords } from './library/model.ts';
import { ReadingRecords } from './reading/model.ts';
import { ShopRecords } from './shop/model.ts';
import { SocialRecords } from './social/model.ts';
import { SupportRecords } from './support/model.ts';

/** State of the whole service, kept in memory; each area declares its own records. */
export interface State
	extends
		CatalogueRecords,
		AccountRecords,
		LibraryRecords,
		ReadingRecords,
		SocialRecords,
		ShopRecords,
		SupportRecords {
	lastId: number;
}

export function emptyState(): State {
	return {
		...new CatalogueRecords(),
		...new AccountRecords(),
		...new LibraryRecords(),
		...new ReadingRecords(),
		...new SocialRecords(),
		...new ShopRecords(),
		...new SupportRecords(),
		lastId: 0
	};
}

/** Returns a stable ID: the same words always give the same one. */
export function idOf(words: string): string {
	return hash('sha1', words).slice(0, 24);
}

/** Returns a new ID; IDs sort in the order of their creation. */
export function newId(state: State): string {
	return `f${String(++state.lastId).padStart(7, '0')}${idOf(`new ${state.lastId}`).slice(0, 16)}`;
}

export function findUser(state: State, name: string): User | undefined {
	return state.users.find((user) => user.username === name || user._id === name);
}

export function findSerie(state: State, key: string): Serie | undefined {
	return state.series.find((serie) => serie.pathName === key || serie._id === key);
}

export function userSummary(user: User) {
	const { _id, username, profileImage, role } = user;
	return { _id, username, profileImage, role };
}

/** Short form of a series, as other records contain it. */
export function serieSummary(serie: Serie) {
	const { _id, pathName, title, coverImage } = serie;
	const editors = serie.editors.map(({ editor }) => ({ _id: editor._id, name: editor.name }));
	return { _id, pathName, title, titleIT: title.it, coverImage, editors };
}
