/*
 * Checks the texts and the button target that `describeResult` derives from a purchase result, one
 * table row per case.
 */
import { expect, test } from 'vitest';
import type { PurchaseTransactionResult } from '#lib/core/records.ts';
import { describeResult } from './purchase-result.ts';

// The coin purchase sets no `gateway`, so it isn't excluded from the library button as `stripe`
// is.
test.each<[result: PurchaseTransactionResult, texts: string[], address?: string]>([
	[{ status: 'success', gateway: 'stripe' }, ['success.desc']],
	[{ status: 'success', gateway: 'stripe', isGift: true }, ['success.thanks', 'success.gift_desc']],
	[{ status: 'success', gateway: 'paypal' }, ['success.thanks', 'success.wait_paypal']],
	[{ status: 'success', type: 'coin' }, ['success.desc'], '/library'],
	[{ status: 'failure', type: 'coin' }, ['failure.desc'], '/settings/purchases?tab=coin'],
	[{ status: 'failure' }, ['failure.desc'], '/settings/purchases?tab=transactions'],
	[{ status: 'too-much-waiting' }, ['too-much-waiting.desc', 'too-much-waiting.popup']]
])('describes the result %j with %j', (result, texts, address) => {
	const told = describeResult(result);
	// Order matters here: a gift must show `success.thanks` before `success.gift_desc`.
	expect(told.texts).toEqual(
		texts.map((text) => `ctx.serie.chapters.buy_volumes.purchase_${text}`)
	);
	// Rows without an address expect undefined, so an unexpected button fails.
	expect(told.button?.address).toBe(address);
});
