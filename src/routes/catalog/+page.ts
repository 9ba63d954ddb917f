import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

/** The catalogue has no page of its own; the search page links to its sections. */
export const load = () => redirect(307, routes.search());
