import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

/** What is said of the series as a whole is read on a page of its own. */
export const load = ({ params, url }) => {
	const commentId = url.searchParams.get('commentId');
	if (commentId) redirect(307, routes.serieCommunity(params.slug, { commentId }));
};
