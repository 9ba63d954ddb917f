import { get } from 'svelte/store';

import type { PaymentGateway, PurchaseTransactionResult } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { purchaseResult, purchaseResultOpen } from '#lib/core/stores.ts';

/** Displays the result of a purchase above the current page. */
export function showResult(transaction: PurchaseTransactionResult): void {
	purchaseResult.set({ transaction });
	purchaseResultOpen.set(true);
}

/** Updates a displayed result when the final status is known. */
export function correctResult(
	told: PurchaseTransactionResult,
	status: PurchaseTransactionResult['status']
): void {
	if (get(purchaseResult).transaction === told) showResult({ ...told, status });
}

const TEXTS = 'ctx.serie.chapters.buy_volumes.purchase_';
/** Payment methods after which the result has no button that opens the library. */
const WITHOUT_BUTTON: (PaymentGateway | undefined)[] = ['paypal', 'stripe', 'google', 'apple'];

/** Returns the translation keys of the result, and the label and target of its button. */
export function describeResult({ status, type, gateway, isGift }: PurchaseTransactionResult): {
	title: string;
	texts: string[];
	button?: { text: string; address: string };
} {
	const text = (name: string) => `${TEXTS}${status}.${name}`;
	const title = text('title');
	if (status === 'failure') {
		const address = routes.settingsPage('purchases', {
			tab: type === 'coin' ? 'coin' : 'transactions'
		});
		return { title, texts: [text('desc')], button: { text: text('button'), address } };
	}
	if (status !== 'success') return { title, texts: [text('desc'), text('popup')] };
	if (isGift) return { title, texts: [text('thanks'), text('gift_desc')] };
	if (gateway === 'paypal') return { title, texts: [text('thanks'), text('wait_paypal')] };
	const button = { text: text('button'), address: routes.library() };
	return {
		title,
		texts: [text('desc')],
		...(!WITHOUT_BUTTON.includes(gateway) && { button })
	};
}
