import { untrack } from 'svelte';
import { searchSeriesAdvanced } from '#lib/core/api/catalogue.ts';
import type { Carousel, RowSerie, Serie, Sort } from '#lib/core/records.ts';
import { showGenericError } from '#lib/core/notice.ts';
import {
	seriesIndex,
	whenIndexReady,
	type SearchCriteria
} from '#lib/comics/series-index/series-index.ts';

const pathsOf = ({ series = [] }: Carousel) => series.map(({ pathName }) => pathName);
const chosenSeries = (row: Carousel): SearchCriteria => ({ selectedPathName: pathsOf(row) });

interface Options {
	/** What the row searches the index for: by default the series that it names, in their order. */
	criteriaOf?: (row: Carousel) => SearchCriteria;
	/** Nobody knows any of its series. */
	onNone?: () => void;
}

/** The series of a row, looked up once when it is seen; after a failure, when it is seen again. */
export class RowSeries {
	items = $state.raw<readonly Serie[]>([]);
	readonly #options: Options;
	#loading = false;

	constructor(row: () => Carousel, options: Options = {}) {
		this.#options = options;
		$effect(() => {
			const data = row();
			// Some rows get their list of series only after they were seen.
			const isWhole = data.series || options.criteriaOf;
			if (data.viewed && isWhole) untrack(() => this.#load(data));
		});
	}

	async #load(row: Carousel): Promise<void> {
		if (this.#loading || this.items.length > 0) return;
		this.#loading = true;
		const found = await this.#find(row);
		this.#loading = false;
		if (found) this.items = found;
		if (found?.length === 0) this.#options.onNone?.();
	}

	/** Nothing after a failure. */
	async #find(row: Carousel): Promise<readonly Serie[] | undefined> {
		const criteria = (this.#options.criteriaOf ?? chosenSeries)(row);
		// A new device has no index yet, and its first rows don't wait for it.
		await seriesIndex.loaded;
		if (await whenIndexReady(0)) {
			const found = seriesIndex.find('', criteria).slice(0, seriesIndex.pageLimit);
			if (found.length > 0) return found;
		}
		const { data, error } = await searchSeriesAdvanced({
			filter: { pathNames: pathsOf(row) },
			sort: criteria.sort as Sort | undefined
		});
		if (error) showGenericError();
		return error ? undefined : data.page;
	}
}

/** The series with the pictures that the row has for them. The index' own records stay as they are. */
export function withRowPictures<Key extends keyof RowSerie>(
	series: readonly Serie[],
	{ series: entries = [] }: Carousel,
	keys: readonly Key[]
): RowSerie[] {
	return series.map((serie) => {
		const entry = entries.find(({ pathName }) => pathName === serie.pathName);
		const pictures = keys.flatMap((key) => (entry?.[key] ? [[key, entry[key]]] : []));
		return { ...serie, ...Object.fromEntries(pictures) };
	});
}
