import type { FastifyRequest } from 'fastify';
import type { User } from '../accounts/model.ts';
import { bodyOf, paramsOf, requireText, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { cursorPage } from '../pagination.ts';
import { findSerie, findUser, serieSummary, type State } from '../state.ts';
import type { Transaction } from './model.ts';

const day = 24 * 60 * 60 * 1000;
/** Legal period in which a purchase can be returned. */
const refundDays = 14;
/** Time that the stand-in takes to process a refund, in ms. */
const refundTakes = 60_000;

function party(state: State, id: string, viewer: User) {
	const user = findUser(state, id);
	const email = user === viewer ? viewer.email : undefined;
	return user && { username: user.username, email };
}

function transactionView(state: State, transaction: Transaction, viewer: User) {
	const { volumes, userId, receiverId, office: _, ...fields } = transaction;
	const gift = userId !== receiverId;
	const paths = [...new Set(volumes?.map(({ pathName }) => pathName))];
	return {
		...fields,
		gift,
		payer: party(state, userId, viewer),
		user: party(state, userId, viewer),
		receiver: gift ? party(state, receiverId, viewer) : undefined,
		series:
			volumes &&
			paths.flatMap((path) => {
				const serie = findSerie(state, path);
				if (!serie) return [];
				const own = volumes
					.filter(({ pathName }) => pathName === path)
					.map(({ number, price }) => ({
						number,
						price,
						coverImage: serie.volumes.find((one) => one.number === number)?.coverImage
					}));
				return [{ ...serieSummary(serie), volumes: own }];
			})
	};
}

export const transactionRoutes: Routes = (app, state) => {
	const list = (request: FastifyRequest, wanted: (one: Transaction) => boolean) => {
		const user = requireUser(request);
		const own = state.transactions
			.filter((one) => one.userId === user._id && wanted(one))
			.sort((one, other) => other.date.localeCompare(one.date))
			.map((one) => transactionView(state, one, user));
		return cursorPage(request, own, 'date');
	};

	for (const [path, kind] of [
		['volumes', 'volumes'],
		['coins', 'coins'],
		['subscriptions', 'subscription']
	]) {
		app.post(`${main}/payments/transactions/${path}`, (request) => {
			const { filter } = bodyOf<{ filter: { pathName?: string } }>(request);
			return list(request, (one) => one.kind === kind && holds(one, filter?.pathName));
		});
	}

	app.post(`${main}/payments/transactions`, (request) => {
		const { filter } = bodyOf<{ filter: { pathName?: string } }>(request);
		return list(request, (one) => holds(one, filter?.pathName));
	});

	app.get(`${main}/payments/transaction/:id`, (request) => {
		const user = requireUser(request);
		const transaction = state.transactions.find(
			(one) =>
				one._id === paramsOf(request).id && (one.userId === user._id || one.receiverId === user._id)
		);
		return transaction
			? transactionView(state, transaction, user)
			: fail(404, 'TRANSACTION_ERROR.TRANSACTION_NOT_FOUND');
	});

	const refund = (request: FastifyRequest, kind: Transaction['kind']) => {
		const user = requireUser(request);
		const { id } = paramsOf(request);
		const body = bodyOf<{ reason: string; comment: string }>(request);
		const transaction =
			state.transactions.find(
				(one) => one._id === id && one.userId === user._id && one.kind === kind
			) ?? fail(404, 'TRANSACTION_ERROR.TRANSACTION_NOT_FOUND');
		const reason = requireText(body.reason, 'reason');
		if (transaction.status !== 'paid') fail(409, 'TRANSACTION_ERROR.ALREADY_REFUNDED');
		if (now().getTime() - Date.parse(transaction.date) > refundDays * day) {
			fail(409, 'TRANSACTION_ERROR.TRANSACTION_TOO_OLD');
		}
		if (kind === 'coins' && spentAfter(state, transaction)) {
			fail(409, 'TRANSACTION_ERROR.WALLET_WAS_USED_AFTER_TRANSACTION');
		}
		askRefund(transaction, reason);
	};
	app.post(`${main}/payments/transaction/:id/refund/volumes`, (request) =>
		refund(request, 'volumes')
	);
	app.post(`${main}/payments/transaction/:id/refund/coins`, (request) => refund(request, 'coins'));
};

const holds = (transaction: Transaction, pathName?: string) =>
	!pathName || Boolean(transaction.volumes?.some((one) => one.pathName === pathName));

function spentAfter(state: State, { userId, date }: Transaction): boolean {
	return state.transactions.some(
		(one) => one.userId === userId && one.gateway === 'coin' && one.date > date
	);
}

export function askRefund(transaction: Transaction, reason: string): void {
	transaction.status = 'to_be_refunded';
	const refundAt = new Date(now().getTime() + refundTakes).toISOString();
	transaction.office = { ...transaction.office, refundAt, refundReason: reason };
}
