import { goto } from '$app/navigation';
import { routes } from '#lib/core/routes.ts';

/** Opens the page with the downloadable chapters of a series. */
export const openDownloads = ({ pathName }: { pathName: string }) =>
	goto(routes.download({ serie: pathName }));
