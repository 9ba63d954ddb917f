import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

/** The catalogue's sections have pages of their own; the search leads to all of them. */
export const load = () => redirect(307, routes.search());
