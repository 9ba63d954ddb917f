import { guestsOnly } from '#lib/core/members-only.ts';

export async function load({ parent }) {
	await parent();
	guestsOnly();
}
