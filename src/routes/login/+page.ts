import { guestsOnly } from '#lib/core/history/members-only.ts';
import { skipServerLogout } from '#lib/core/stores.ts';

export async function load({ parent }) {
	await parent();
	skipServerLogout.set(false);
	guestsOnly();
}
