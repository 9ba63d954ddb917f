/** What becomes of a purchase, step by step. */
import type { CoinShopSerie, Transaction, Volume } from '#lib/core/records.ts';

/** The series with what its volumes cost now, and whether they are still sold. */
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
 * Whether a payment is the one for these volumes. Nobody gets a volume twice, so no earlier one can
 * hold them.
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
		seriesList.every(({ pathName, volumes }) => {
			const paid = series.find((serie) => serie.pathName === pathName)?.volumes ?? [];
			return volumes.every(({ number }) => paid.some((volume) => volume.number === number));
		})
	);
}
