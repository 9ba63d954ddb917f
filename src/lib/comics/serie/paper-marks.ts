/**
 * The user's marks on volumes of paper editions (read, owned, wished), and the requests that save them.
 */
import type { LibraryUserData, OwnedEdition, WishedEdition } from '#lib/core/records.ts';

export type PaperState = 'read' | 'owned' | 'wish' | 'missing';

/** The paper editions in a library record. */
export interface PaperShelf {
	/** Whether the series is in the paper library. Otherwise the marks are ignored. */
	onShelf: boolean;
	owned: OwnedEdition[];
	wished: WishedEdition[];
}

export interface PaperMark {
	edition: string;
	numbers: readonly number[];
	state: PaperState;
}

export const shelfOf = ({ format, paperEditions, wishlist }: LibraryUserData): PaperShelf => ({
	onShelf: format?.includes('paper') ?? false,
	owned: paperEditions ?? [],
	wished: wishlist?.paper ?? []
});

/** Returns the library record with the paper editions replaced. */
export function withShelf(record: LibraryUserData, shelf: PaperShelf): LibraryUserData {
	const others = (record.format ?? []).filter((format) => format !== 'paper');
	return {
		...record,
		format: shelf.onShelf ? [...others, 'paper'] : others,
		paperEditions: shelf.owned.filter(({ volumes }) => volumes.length > 0),
		wishlist: { ...record.wishlist, paper: shelf.wished.filter(({ number }) => number.length > 0) }
	};
}

const ownedIn = ({ owned }: PaperShelf, edition: string) =>
	owned.find(({ name }) => name === edition)?.volumes ?? [];
const wishedIn = ({ wished }: PaperShelf, edition: string) =>
	wished.find((entry) => entry.edition === edition)?.number ?? [];

/** State by volume number. Missing volumes aren't included. */
export function paperStates(shelf: PaperShelf, edition: string): Map<number, PaperState> {
	if (!shelf.onShelf) return new Map();
	return new Map([
		...wishedIn(shelf, edition).map((number) => [number, 'wish'] as const),
		...ownedIn(shelf, edition).map(
			({ number, status }) => [number, status === 'read' ? 'read' : 'owned'] as const
		)
	]);
}

/** Sets the state of volumes. Owned and wished are exclusive, so the other mark is removed. */
export function markVolumes(shelf: PaperShelf, { edition, numbers, state }: PaperMark): PaperShelf {
	const volumes = ownedIn(shelf, edition).filter(({ number }) => !numbers.includes(number));
	const wishes = wishedIn(shelf, edition).filter((number) => !numbers.includes(number));
	if (state === 'wish') wishes.push(...numbers);
	if (state === 'owned' || state === 'read') {
		const status = state === 'read' ? 'read' : 'not_read';
		volumes.push(...numbers.map((number) => ({ number, status }) as const));
		volumes.sort((a, b) => a.number - b.number);
	}
	return {
		onShelf: true,
		owned: replace(shelf.owned, ({ name }) => name === edition, { name: edition, volumes }),
		wished: replace(shelf.wished, (entry) => entry.edition === edition, { edition, number: wishes })
	};
}

function replace<T>(list: readonly T[], isOld: (entry: T) => boolean, entry: T): T[] {
	return list.some(isOld) ? list.map((old) => (isOld(old) ? entry : old)) : [...list, entry];
}

/** Differences between two shelves, as the endpoints need them. */
export interface PaperChanges {
	/** Complete volume lists of the changed editions. Saving one resets the read marks of its edition. */
	owned: { name: string; volumes: number[] }[];
	/** Read marks to set after saving `owned`. */
	statuses: { editionName: string; read: number[]; notRead: number[] }[];
	/** All volumes of the series on the user's wishlist, if they have changed. */
	wished?: WishedEdition[];
}

export function paperChanges(before: PaperShelf, after: PaperShelf): PaperChanges {
	const changes: PaperChanges = { owned: [], statuses: [] };
	for (const { name, volumes } of after.owned) {
		const old = new Map(ownedIn(before, name).map(({ number, status }) => [number, status]));
		const isSameList =
			old.size === volumes.length && volumes.every(({ number }) => old.has(number));
		if (!isSameList) changes.owned.push({ name, volumes: volumes.map(({ number }) => number) });

		const differ = (wanted: 'read' | 'not_read') =>
			volumes
				.filter(({ number, status }) => {
					const known = isSameList ? old.get(number) : 'not_read';
					return status === wanted && known !== wanted;
				})
				.map(({ number }) => number);
		const [read, notRead] = [differ('read'), differ('not_read')];
		if (read.length + notRead.length) changes.statuses.push({ editionName: name, read, notRead });
	}
	const wished = after.wished.filter(({ number }) => number.length > 0);
	if (wishKeys(before.wished) !== wishKeys(wished)) changes.wished = wished;
	return changes;
}

const wishKeys = (wished: WishedEdition[]) =>
	wished
		.flatMap(({ edition, number }) => number.map((one) => `${edition}#${one}`))
		.sort()
		.join();
