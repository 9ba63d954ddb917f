import { navigating } from '$app/state';
import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';
import { signOut } from '#lib/core/session/sign-out.ts';

/** Any web page can lead here: only a move from inside the app signs out. */
export const load = () => (navigating.from ? signOut() : redirect(303, routes.home()));
