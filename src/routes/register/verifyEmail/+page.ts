import { othersOnly } from '#lib/core/history/members-only.ts';

export async function load({ parent, url }) {
	await parent();
	othersOnly(url.searchParams.get('email'));
}
