import type { User } from '../accounts/model.ts';
import type { Serie } from '../catalogue/model.ts';
import { now } from '../clock.ts';
import { findSerie, newId, serieSummary, type State } from '../state.ts';
import type { LibraryRecord, WishRecord } from './model.ts';

type Format = 'digital' | 'paper';

export function isFormat(value: unknown): value is Format {
	return value === 'digital' || value === 'paper';
}

export function findRecord(state: State, user: User, pathName: string): LibraryRecord | undefined {
	return state.library.find((one) => one.userId === user._id && one.pathName === pathName);
}

export function findWishes(state: State, user: User, pathName: string): WishRecord | undefined {
	return state.wishlists.find((one) => one.userId === user._id && one.pathName === pathName);
}

/**
 * Library data of a user for a series, such as status and progress; empty if it isn't in their library.
 */
export function libraryData(state: State, user: User | undefined, serie: Serie) {
	const record = user && findRecord(state, user, serie.pathName);
	if (!record) return {};
	const { userId: _userId, pathName, _id, lastRead, ...fields } = record;
	const wishes = findWishes(state, user, pathName);
	const review = state.reviews.find((one) => one.userId === user._id && one.pathName === pathName);
	const advice = state.advices.find((one) => one.userId === user._id && one.pathName === pathName);
	const advised = (advice?.seriesAdvised ?? []).map((path) => findSerie(state, path));
	return {
		...fields,
		// Apps save the volume and the chapter as text.
		lastRead: lastRead && {
			...lastRead,
			volume: `${lastRead.volume}`,
			chapter: `${lastRead.chapter}`
		},
		libraryId: _id,
		digitalFormat: record.format.includes('digital'),
		paperFormat: record.format.includes('paper'),
		wishlist: { digital: wishes?.digital ?? [], paper: wishes?.paper ?? [] },
		vote: review?.vote || undefined,
		userAdvices: advised.filter((other) => other !== undefined).map(serieSummary)
	};
}

/** Adds a format of a series to the library. */
export function addToLibrary(
	state: State,
	user: User,
	serie: Serie,
	format: Format
): LibraryRecord {
	const date = now().toISOString();
	const record = findRecord(state, user, serie.pathName);
	if (record) {
		if (!record.format.includes(format)) record.format.push(format);
		record.updatedAt = date;
		return record;
	}
	const added: LibraryRecord = {
		_id: newId(state),
		userId: user._id,
		pathName: serie.pathName,
		status: 'planToRead',
		format: [format],
		dateAdded: date,
		updatedAt: date,
		purchased: [],
		paperEditions: [],
		bookmarks: []
	};
	state.library.push(added);
	return added;
}
