import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';
import { needsIntroduction } from '#lib/welcome/onboarding/introduction.ts';

export async function load({ parent, url }) {
	await parent();
	// Deep links with a query skip the onboarding.
	if (url.search === '' && (await needsIntroduction())) redirect(307, routes.onboarding());
}
