import { redirect } from '@sveltejs/kit';
import { signOut } from '#lib/accounts/session.ts';
import { routes } from '#lib/core/routes.ts';

export async function load({ parent }) {
	await parent();
	await signOut();
	redirect(303, routes.home());
}
