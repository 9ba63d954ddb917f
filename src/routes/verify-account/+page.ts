import { guestsOnly } from '#lib/core/history/members-only.ts';

export async function load({ parent }) {
	await parent();
	guestsOnly();
}
