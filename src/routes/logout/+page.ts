import { navigating } from '$app/state';
import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';
import { signOut } from '#lib/core/session/sign-out.ts';

/** Signs out only on navigation within the app, so that links on foreign pages can't sign users out. */
export const load = () => (navigating.from ? signOut() : redirect(303, routes.home()));
