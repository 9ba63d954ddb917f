import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

export const load = ({ params }) => redirect(307, routes.playlist(params.slug));
