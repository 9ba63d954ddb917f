import { getMirovaleSections } from '#lib/core/api/app.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Serie } from '#lib/core/records.ts';
import { PublisherSeries } from '../publishers/publisher-series.svelte.ts';

export interface MirovaleSection {
	title: string;
	series: Serie[];
}

/** The partner's series: in the sections that the service makes of them, and as they are searched. */
export class MirovalePage {
	readonly series = new PublisherSeries('Mirovale');
	readonly sections = new PagedList<MirovaleSection>({
		idOf: ({ title }) => title,
		load: async () => {
			const answer = await getMirovaleSections();
			if (answer.error) return answer;
			return { ...answer, data: { page: answer.data, totalItems: answer.data.length } };
		}
	});
}
