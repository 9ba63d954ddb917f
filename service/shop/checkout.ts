import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { bodyOf, paramsOf, requireUser } from '../request.ts';
import { fail, type Routes } from '../http.ts';
import type { State } from '../state.ts';
import { askPage, donePage } from './checkout-page.ts';
import { deliverCoins } from './coin-orders.ts';
import type { Checkout } from './model.ts';
import { deliverSubscription } from './subscription-orders.ts';

/** Creates a payment page and returns its URL. */
export function openCheckout(
	state: State,
	request: FastifyRequest,
	gateway: unknown,
	title: string,
	price: number,
	order: Checkout['order']
): { url: string } {
	if (gateway !== 'stripe' && gateway !== 'paypal') fail(400, 'PAYMENT_ERROR.GATEWAY');
	const _id = randomUUID();
	state.checkouts.push({
		_id,
		userId: requireUser(request)._id,
		returnTo: appAddress(request),
		gateway,
		title,
		price,
		order,
		status: 'open',
		wait: state.paymentDelay
	});
	return { url: `/checkout/${_id}` };
}

/**
 * URL of the app's page from which the payment was started. Empty for phone apps, whose origin
 * ("http://localhost", "capacitor://localhost") can't be opened in a browser.
 */
function appAddress({ headers }: FastifyRequest): string {
	const address = headers.referer ?? headers.origin ?? '';
	return /^https?:\/\/(?!localhost(\/|$))/.test(address) ? address : '';
}

/** Delivers paid orders. Tests can delay a delivery by a number of requests (`checkout.wait`). */
export function receivePayments(state: State, userId: string): void {
	for (const checkout of state.checkouts) {
		if (checkout.userId !== userId || checkout.status !== 'paid') continue;
		if (checkout.wait > 0) {
			checkout.wait -= 1;
			continue;
		}
		checkout.status = 'delivered';
		const { order } = checkout;
		if (order.kind === 'coins') deliverCoins(state, checkout, order);
		else deliverSubscription(state, checkout, order.planId);
	}
}

export const checkoutRoutes: Routes = (app, state) => {
	const find = (request: FastifyRequest): Checkout =>
		state.checkouts.find((one) => one._id === paramsOf(request).id) ??
		fail(404, 'PAYMENT_ERROR.CHECKOUT_NOT_FOUND');

	app.get('/checkout/:id', async (request, reply) => {
		const checkout = find(request);
		reply.type('text/html; charset=utf-8').header('cache-control', 'no-store');
		return checkout.status === 'open' ? askPage(checkout) : donePage(checkout);
	});

	/** {delay}: number of wallet or subscription requests before later payments are delivered. */
	app.post('/_test/payments', (request) => {
		state.paymentDelay = bodyOf<{ delay: number }>(request).delay ?? 0;
	});

	for (const [path, status] of [
		['pay', 'paid'],
		['refuse', 'refused'],
		['cancel', 'cancelled']
	] as const) {
		app.post(`/checkout/:id/${path}`, async (request, reply) => {
			const checkout = find(request);
			// A second tap, or Back and a tap on another button, must not change the payment's result.
			if (checkout.status === 'open') {
				checkout.status = status;
				if (status === 'paid' && !checkout.wait) receivePayments(state, checkout.userId);
			}
			return reply.redirect(`/checkout/${checkout._id}`, 303);
		});
	}
};
