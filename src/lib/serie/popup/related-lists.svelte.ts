import { get } from 'svelte/store';
import { getSeriePlaylists } from '#lib/core/api/catalogue.ts';
import { getAdvices, getMyAdvices, getRelatedSeries } from '#lib/core/api/series.ts';
import { openPopup } from '#lib/core/history.ts';
import type { AdvisedSerie, Playlist, Serie, SerieSummary } from '#lib/core/records.ts';
import { logged } from '#lib/core/stores.ts';
import { getSuggestedSeries } from '#lib/comics/series-index/series-index.ts';
import type { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';

/** Where the reader of a series may go next. What could not be loaded stays unset. */
export class RelatedLists {
	related = $state.raw<Serie[]>();
	advices = $state.raw<AdvisedSerie[]>();
	userAdvices = $state.raw<SerieSummary[]>();
	suggested = $state.raw<Serie[]>();
	playlists = $state.raw<Playlist[]>();
	/** Everything has been asked for once. */
	ready = $state(false);
	/** The user picks series to advise; `SeriePopups` shows the popup. */
	recommending = $state(false);
	#serie: ShownSerie;

	constructor(serie: ShownSerie) {
		this.#serie = serie;
	}

	/** Loads what is missing. */
	async load(): Promise<void> {
		const { record, pathName } = this.#serie;
		await Promise.all([
			this.suggested ??
				getSuggestedSeries(record).then(
					(series) => (this.suggested = series),
					() => {}
				),
			this.related ??
				getRelatedSeries({ pathName }).then((answer) => {
					if (!answer.error) this.related = answer.data;
				}),
			(this.advices && (this.userAdvices || !get(logged))) || this.loadAdvices(),
			this.playlists ??
				getSeriePlaylists({ pathName, limit: 20 }).then((answer) => {
					if (!answer.error) this.playlists = answer.data.page;
				})
		]);
		this.ready = true;
	}

	recommend(): void {
		if (get(logged)) this.recommending = true;
		else void openPopup('showPopupLogin');
	}

	async loadAdvices(): Promise<void> {
		const { pathName } = this.#serie;
		const [mine, all] = await Promise.all([
			get(logged) ? getMyAdvices({ pathName }) : undefined,
			getAdvices({ pathName })
		]);
		if (mine && !mine.error) this.userAdvices = mine.data;
		if (!all.error) this.advices = all.data.page;
	}

	/** The user advised one more of the series that others advise. */
	addAdvice({ pathName }: AdvisedSerie, newAdvices: SerieSummary[]): void {
		this.userAdvices = newAdvices;
		this.advices = this.advices?.map((advice) =>
			advice.pathName === pathName ? { ...advice, totalUsers: advice.totalUsers + 1 } : advice
		);
	}

	/** The user saved another choice. */
	async changeAdvices(newAdvices: SerieSummary[]): Promise<void> {
		const keyOf = (series: SerieSummary[] = []) =>
			series
				.map(({ pathName }) => pathName)
				.sort()
				.join();
		if (keyOf(newAdvices) === keyOf(this.userAdvices)) return;
		this.userAdvices = newAdvices;
		if (!this.advices?.length) {
			this.advices = newAdvices.map((serie) => ({
				genres: [],
				subgenres: [],
				authors: [],
				editors: [],
				...serie,
				totalUsers: 1
			}));
		}
		await this.loadAdvices();
	}
}

const lists = new WeakMap<ShownSerie, RelatedLists>();

/** The lists stay with the series, whichever of its tabs is shown. */
export function relatedTo(serie: ShownSerie): RelatedLists {
	const related = lists.get(serie) ?? new RelatedLists(serie);
	lists.set(serie, related);
	return related;
}
