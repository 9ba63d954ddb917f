/** Sources of the cart's suggestions. Each returns undefined if its request fails. */
import { loadUserData, cachedSerie } from '#lib/comics/serie/user-records.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { getCalendarInterests, searchSeriesAdvanced } from '#lib/core/api/catalogue.ts';
import { getSerieVolumes } from '#lib/core/api/series.ts';
import { getDigitalWishlist } from '#lib/core/api/users.ts';
import { SIMULPUB_VOLUME, type CartEntry, type Serie, type Volume } from '#lib/core/records.ts';

/** Limits the number of series, because each one needs separate requests. */
const MOST_SERIES = 8;

export const suggestionSources = {
	async wishlist() {
		const { data, error } = await getDigitalWishlist();
		return error ? undefined : data.page;
	},
	async promotion() {
		const answer = await searchSeriesAdvanced({ limit: MOST_SERIES, filter: { promo: true } });
		const isReduced = ({ price: { price, salePrice = price } }: Volume) => salePrice < price;
		return answer.error ? undefined : withVolumes(answer.data.page, isReduced);
	},
	/** Volumes of series that the user follows. */
	async interested() {
		const answer = await getCalendarInterests();
		if (answer.error) return undefined;
		const paths = answer.data.flatMap(({ series }) => series?.pathName ?? []);
		return withVolumes(await findSeries(paths.slice(0, MOST_SERIES)));
	}
} satisfies Record<string, () => Promise<CartEntry[] | undefined>>;

export type SuggestionSource = keyof typeof suggestionSources;

/** Loads the volumes that the user doesn't own yet. */
async function withVolumes(
	series: readonly Serie[],
	isWanted: (volume: Volume) => boolean = () => true
): Promise<CartEntry[]> {
	const entries = series.map(async (serie): Promise<CartEntry> => {
		const { pathName } = serie;
		const [answer] = await Promise.all([
			getSerieVolumes(pathName),
			cachedSerie({ pathName }).userData ?? loadUserData(pathName)
		]);
		const owned = cachedSerie({ pathName }).userData?.purchased ?? [];
		const volumes = answer.error ? [] : answer.data.volumes;
		return {
			series: serie,
			volumes: volumes.filter(
				(one) =>
					one.number !== SIMULPUB_VOLUME &&
					!owned.some(({ volume }) => volume === one.number) &&
					isWanted(one)
			)
		};
	});
	return Promise.all(entries);
}
