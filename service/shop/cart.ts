import type { User } from '../accounts/model.ts';
import { bodyOf, requireUser, serieNamed } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { findSerie, serieSummary } from '../state.ts';
import { isForSale } from './money.ts';
import { owns, removeFromCart } from './ownership.ts';

export const cartRoutes: Routes = (app, state) => {
	const cartOf = (user: User) => state.carts.filter((entry) => entry.userId === user._id);

	app.get(`${main}/carts`, (request) =>
		cartOf(requireUser(request)).flatMap((entry) => {
			const serie = findSerie(state, entry.pathName);
			if (!serie) return [];
			const volumes = serie.volumes
				.filter(({ number }) => entry.volumes.includes(number))
				.map(({ _id, number, coverImage, price, subscription }) => ({
					_id,
					number,
					coverImage,
					price: { salePrice: price.price, ...price },
					subscription
				}));
			return [{ series: serieSummary(serie), volumes }];
		})
	);

	app.get(`${main}/carts/volumes/number`, (request) => ({
		volumes: cartOf(requireUser(request)).reduce((sum, { volumes }) => sum + volumes.length, 0)
	}));

	app.put(`${main}/carts`, (request) => {
		const user = requireUser(request);
		const body = bodyOf<{ volumes: number[]; series: string }>(request);
		const serie = serieNamed(state, body.series);
		const volumes = Array.isArray(body.volumes) ? [...new Set(body.volumes.map(Number))] : [];
		const buyable = volumes.every(
			(number) =>
				serie.volumes.some((one) => one.number === number && isForSale(one)) &&
				!owns(state, user._id, serie.pathName, number)
		);
		if (!volumes.length || !buyable) fail(400, 'CART_ERROR.VOLUMES_NOT_PURCHASABLE');

		const entry = cartOf(user).find((one) => one.pathName === serie.pathName);
		const already = volumes.filter((number) => entry?.volumes.includes(number));
		if (already.length) fail(409, 'CART_ERROR.VOLUMES_ALREADY_IN_CART', { volumes: already });
		if (entry) entry.volumes = [...entry.volumes, ...volumes].sort((a, b) => a - b);
		else state.carts.push({ userId: user._id, pathName: serie.pathName, volumes });
	});

	app.put(`${main}/carts/remove`, (request) => {
		const user = requireUser(request);
		type Removal = { pathName: string; volumes?: number[] };
		const { series } = bodyOf<{ series: string | Removal[] }>(request);
		const entries: Removal[] | undefined =
			typeof series === 'string' ? [{ pathName: series }] : series;
		if (!Array.isArray(entries) || !entries.every((entry) => entry?.pathName)) {
			fail(400, 'BAD_REQUEST.SERIES');
		}
		for (const { pathName, volumes } of entries) {
			removeFromCart(state, user._id, pathName, volumes);
		}
	});
};
