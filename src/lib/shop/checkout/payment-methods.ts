/*
 * Maps each payment gateway except `coin` to the title and logos that represent it.
 */
import type { PaymentGateway } from '#lib/core/records.ts';

interface PaymentMethod {
	/** Translation key. */
	title: string;
	/** File names of the logos. */
	logos: string[];
}

/**
 * The `Record` type makes compilation fail if a gateway other than `coin` has no entry.
 */
export const PAYMENT_METHODS: Record<Exclude<PaymentGateway, 'coin'>, PaymentMethod> = {
	stripe: { title: 'ctx.subscription.plan_recap.card', logos: ['mastercard', 'visa'] },
	paypal: { title: 'ctx.subscription.plan_recap.paypal', logos: ['paypal'] },
	google: { title: 'ctx.transactions.payment_circuits.google', logos: ['google_play'] },
	apple: { title: 'ctx.transactions.payment_circuits.apple', logos: ['app_store'] }
};
