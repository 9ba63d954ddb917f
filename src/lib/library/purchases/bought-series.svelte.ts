import { dropEmptyValues } from '#lib/core/helpers.ts';
import { OwnSeries } from '../own-series.svelte.ts';

export class BoughtSeries {
	title = $state('');
	categories = $state.raw<string[]>([]);
	readonly list = new OwnSeries({
		filter: () => ({
			purchased: true,
			...dropEmptyValues({ seriesTitle: this.title, categories: this.categories })
		})
	});

	/** Whether the user has searched or filtered. */
	get changed(): boolean {
		return this.title !== '' || this.categories.length > 0;
	}

	filterBy(categories: string[]): void {
		this.categories = categories;
		void this.list.reload();
	}
}
