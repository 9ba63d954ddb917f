import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

/** Comments on the whole series are displayed on its community page. */
export const load = ({ params, url }) => {
	const commentId = url.searchParams.get('commentId');
	if (commentId) redirect(307, routes.serieCommunity(params.slug, { commentId }));
};
