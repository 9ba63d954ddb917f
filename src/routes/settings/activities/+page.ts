import { membersOnly } from '#lib/core/members-only.ts';

export async function load({ parent }) {
	await parent();
	membersOnly();
}
