import { error } from '@sveltejs/kit';
import { getReferral } from '#lib/core/api/users.ts';
import { membersOnly } from '#lib/core/history/members-only.ts';
import type { Referral } from '#lib/core/records.ts';

/** SvelteKit `load` function of the referral page. */
export async function referralLoad({
	parent,
	url
}: {
	parent: () => Promise<unknown>;
	url: URL;
}): Promise<{ referral: Referral }> {
	await parent();
	membersOnly(url);
	const { data, error: failed } = await getReferral();
	if (failed) error(400, 'error getting referral data', { from: 'settings' });
	return { referral: data };
}
