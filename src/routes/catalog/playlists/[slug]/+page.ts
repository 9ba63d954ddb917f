import { redirect } from '@sveltejs/kit';
import { path } from '#lib/core/api/request.ts';

export const load = ({ params }) => redirect(307, path`/playlist/${params.slug}`);
