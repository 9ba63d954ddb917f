import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

export async function load({ parent }) {
	const { user } = await parent();
	redirect(302, routes.profile(user.username));
}
