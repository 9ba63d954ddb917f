import { redirect } from '@sveltejs/kit';
import { routes } from '#lib/core/routes.ts';

/** Redirects links to a comment on the series to the community page, which displays the comment. */
export const load = ({ params, url }) => {
	const commentId = url.searchParams.get('commentId');
	if (commentId) redirect(307, routes.serieCommunity(params.slug, { commentId }));
};
