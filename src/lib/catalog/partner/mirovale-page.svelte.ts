import { getMirovaleSections } from '#lib/core/api/app.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Serie } from '#lib/core/records.ts';
import { PublisherSeries } from '../publishers/publisher-series.svelte.ts';

export interface MirovaleSection {
	title: string;
	series: Serie[];
}

export class MirovalePage {
	readonly series = new PublisherSeries('Mirovale');
	readonly sections = new PagedList<MirovaleSection>({
		idOf: ({ title }) => title,
		load: async () => {
			const response = await getMirovaleSections();
			if (response.error) return response;
			return { ...response, data: { page: response.data, totalItems: response.data.length } };
		}
	});
}
