import { goto } from '$app/navigation';
import { routes } from '#lib/core/routes.ts';

/** Leads to the chapters of a series that can be kept on the device. */
export const openDownloads = ({ pathName }: { pathName: string }) =>
	goto(routes.download({ serie: pathName }));
