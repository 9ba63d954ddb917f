import { goto } from '$app/navigation';
import { routes } from '#lib/core/routes.ts';
import type { SerieSummary } from '#lib/core/records.ts';

/** Leads to the chapters of a series that can be kept on the device. */
export function openDownloads({
	pathName,
	coverImage
}: Pick<SerieSummary, 'pathName' | 'coverImage'>): Promise<void> {
	return goto(routes.download(), {
		state: {
			place: {
				downloadSerie: pathName,
				downloadBgSerie: coverImage,
				downloadSection: 'purchases'
			}
		}
	});
}
