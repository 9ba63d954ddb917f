import { dropEmptyValues } from '#lib/core/helpers.ts';
import { OwnSeries } from '../own-series.svelte.ts';

/** The series of which the user has bought volumes. */
export class BoughtSeries {
	title = $state('');
	/** Names. */
	categories = $state.raw<string[]>([]);
	readonly list = new OwnSeries({
		filter: () => ({
			purchased: true,
			...dropEmptyValues({ seriesTitle: this.title, categories: this.categories })
		})
	});

	/** Something is asked for. */
	get changed(): boolean {
		return this.title !== '' || this.categories.length > 0;
	}

	filterBy(categories: string[]): void {
		this.categories = categories;
		void this.list.reload();
	}
}
