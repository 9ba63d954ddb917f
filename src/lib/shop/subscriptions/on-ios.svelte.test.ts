import { afterEach, beforeEach, expect, test } from 'vitest';
import { render } from 'vitest-browser-svelte';
import type { DeviceInfo, SubscriptionPlan } from '#lib/core/records.ts';
import { deviceInfo } from '#lib/core/stores.ts';
import SubscriptionFAQ from './faq/SubscriptionFAQ.svelte';
import SubscriptionPlanCards from './plans/SubscriptionPlanCards.svelte';

beforeEach(() => deviceInfo.set({ platform: 'ios' } as DeviceInfo));
afterEach(() => deviceInfo.set(undefined));

test('plans can’t be selected', async () => {
	const plan: SubscriptionPlan = {
		_id: 'p1',
		type: 'collectionist',
		renewalPeriod: 'year',
		price: 99,
		promo: []
	};
	const screen = await render(SubscriptionPlanCards, {
		subStatus: 'not_subbed',
		subscriptionPlans: [plan],
		onPlanClicked: () => {}
	});
	await expect.element(screen.getByText(/non è al momento possibile/).first()).toBeVisible();
	expect(screen.getByRole('button').elements()).toEqual([]);
});

test('the FAQ links to the website', async () => {
	const screen = await render(SubscriptionFAQ, { showPlans: false });
	await screen.getByRole('button', { name: /Come interrompo il mio accesso/ }).click();
	await expect.element(screen.getByText(/dal sito web del servizio/)).toBeVisible();
	expect(screen.getByRole('link').elements()).toEqual([]);
});
