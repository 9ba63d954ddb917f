/*
 * Keeps track of which digital volumes a user owns, as volume numbers in the library record of one
 * user and one series. Unlocking adds numbers to that record and then clears them from the cart
 * and the digital wishlist. Locking only takes them out of the record again.
 */
import type { User } from '../accounts/model.ts';
import type { Serie } from '../catalogue/model.ts';
import { now } from '../clock.ts';
import { addToLibrary } from '../library/records.ts';
import type { State } from '../state.ts';

export function owns(state: State, userId: string, pathName: string, volume: number): boolean {
	const record = state.library.find((one) => one.userId === userId && one.pathName === pathName);
	// Without a library record nothing is owned, so the answer is false, not undefined.
	return record?.purchased.some((one) => one.volume === volume) ?? false;
}

/** Adds purchased volumes to the user's library, and removes them from their cart and wishlist. */
export function unlock(state: State, user: User, serie: Serie, volumes: number[]): void {
	const { pathName } = serie;
	const record = addToLibrary(state, user, serie, 'digital');
	const date = now().toISOString();
	const owned = new Set(record.purchased.map(({ volume }) => volume));
	// Volumes already owned keep their first purchase date: if 1 is owned and [1, 2] is given,
	// only 2 is added.
	record.purchased.push(
		...volumes.filter((volume) => !owned.has(volume)).map((volume) => ({ volume, date }))
	);

	removeFromCart(state, user._id, pathName, volumes);
	const wish = state.wishlists.find((one) => one.userId === user._id && one.pathName === pathName);
	if (wish) wish.digital = wish.digital.filter((volume) => !volumes.includes(volume));
}

export function lock(state: State, userId: string, pathName: string, volumes: number[]): void {
	const record = state.library.find((one) => one.userId === userId && one.pathName === pathName);
	if (record) record.purchased = record.purchased.filter((one) => !volumes.includes(one.volume));
}

export function removeFromCart(
	state: State,
	userId: string,
	pathName: string,
	volumes?: number[]
): void {
	state.carts = state.carts.flatMap((entry) => {
		if (entry.userId !== userId || entry.pathName !== pathName) return [entry];
		// Without a list of volumes the whole entry goes. With one, an entry disappears once
		// nothing is left in it, so no empty entries stay in the cart.
		const left = volumes ? entry.volumes.filter((volume) => !volumes.includes(volume)) : [];
		return left.length ? [{ ...entry, volumes: left }] : [];
	});
}
