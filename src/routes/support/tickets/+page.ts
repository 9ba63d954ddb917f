import { membersOnly } from '#lib/core/members-only.ts';

export async function load({ parent, url }) {
	await parent();
	membersOnly(url);
}
