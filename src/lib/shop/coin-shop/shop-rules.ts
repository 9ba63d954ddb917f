/** Functions for the content of a purchase. */
import type { CoinShopSerie, Transaction, Volume } from '#lib/core/records.ts';

/** Returns the series with the current prices and availability of its volumes. */
export const withOffers = (
	seriesList: readonly CoinShopSerie[],
	pathName: string,
	latest: readonly Volume[]
): CoinShopSerie[] =>
	seriesList.map((serie) =>
		serie.pathName === pathName
			? {
					...serie,
					volumes: serie.volumes.map((volume) => {
						const offer = latest.find(({ number }) => number === volume.number);
						if (!offer) return volume;
						const { price, purchasable, publicationDate } = offer;
						return { ...volume, price, purchasable, publicationDate };
					})
				}
			: serie
	);

/**
 * Whether a payment belongs to these volumes. Volumes can't be bought twice, so an earlier payment can't
 * contain them.
 */
export function isPaymentFor(
	{ status, gift = false, receiver, series = [] }: Transaction,
	seriesList: readonly CoinShopSerie[],
	friend: string | undefined
): boolean {
	const isReceiver = friend === undefined ? !gift : gift && receiver?.username === friend;
	return (
		status === 'paid' &&
		isReceiver &&
		seriesList.every(({ pathName, titleIT, volumes }) => {
			// Some receipts name the series only by title, which two editions can share.
			const paid = series
				.filter((one) => (one.pathName ? one.pathName === pathName : one.title.it === titleIT))
				.flatMap((one) => one.volumes);
			return volumes.every(({ number }) => paid.some((volume) => volume.number === number));
		})
	);
}
