/*
 * Fills the state with sample transactions, subscriptions, coupons and carts, mostly for the user
 * "lettore". Users, series, libraries and coin packages must be in the state beforehand, because
 * the helpers look them up there. Dates are given in days from today, so the samples keep their
 * age whenever they are created. Most helpers set defaults and let the caller override them with a
 * last argument.
 */
import { daysFromNow } from '../clock.ts';
import { findSerie, findUser, idOf, type State } from '../state.ts';
import type { Subscription, Transaction } from './model.ts';
import { coinsOf } from './money.ts';

/**
 * The text must stay "transaction " plus the key of the "gift received" payment below, or this ID
 * would match no transaction.
 */
export const giftId = idOf('transaction gift received');

export function seedPayments(state: State): void {
	// A name that isn't among the users stops the seeding with a TypeError here.
	const id = (name: string) => findUser(state, name)!._id;
	const reader = id('lettore');
	// Negative days lie in the past. The values in more are spread last, so they replace any
	// default, even the date.
	const pay = (key: string, days: number, more: Partial<Transaction>) =>
		state.transactions.push({
			_id: idOf(`transaction ${key}`),
			kind: 'volumes',
			userId: reader,
			receiverId: reader,
			date: daysFromNow(days),
			status: 'paid',
			gateway: 'coin',
			total: 0,
			...more
		});
	// Turns volume numbers per series into the lines of a receipt and their total, ready to be
	// spread into a payment. Unknown series and numbers are silently left out.
	const volumes = (wanted: Record<string, number[]>) => {
		const list = Object.entries(wanted).flatMap(([pathName, numbers]) => {
			const all = findSerie(state, pathName)?.volumes ?? [];
			return all
				.filter(({ number }) => numbers.includes(number))
				.map((volume) => ({ pathName, number: volume.number, price: coinsOf(volume) / 100 }));
		});
		// Adding decimals leaves small errors, such as 0.1 + 0.2 = 0.30000000000000004, so the sum
		// is rounded to two decimals.
		const total = Math.round(list.reduce((sum, { price }) => sum + price, 0) * 100) / 100;
		return { volumes: list, total };
	};

	// Every purchased volume in a library needs a receipt.
	for (const { _id, userId, pathName, purchased } of state.library) {
		// Volumes with the same purchase date share a receipt: 1 and 2 bought together and 3
		// bought later give two transactions.
		for (const date of new Set(purchased.map((one) => one.date))) {
			const numbers = purchased.filter((one) => one.date === date).map(({ volume }) => volume);
			// The first volume number tells the receipts of one library record apart.
			const key = `${_id} ${numbers[0]}`;
			// The 0 has no effect, because the date from the library replaces the one worked out
			// from it.
			pay(key, 0, { userId, receiverId: userId, date, ...volumes({ [pathName]: numbers }) });
		}
	}
	pay('gift sent', -16, {
		receiverId: id('marta_vignette'),
		...volumes({ 'capitan-ritardo': [1, 2] })
	});
	pay('gift of several series', -20, {
		receiverId: id('zia_graphicnovel'),
		...volumes({ 'capitan-ritardo': [1, 2], 'nonna-dinamite': [1], 'detective-sonnellino': [1, 2] })
	});
	pay('gift not sent', -25, {
		receiverId: id('ondina'),
		status: 'not_paid',
		...volumes({ 'nonna-dinamite': [1] })
	});
	// Replaces the payer and keeps the default receiver, so this gift goes to the reader instead
	// of coming from them.
	pay('gift received', -4, {
		userId: id('signor_inchiostro'),
		...volumes({ 'il-robot-che-temeva-i-temporali': [2] })
	});
	pay('refunded', -41, {
		status: 'refunded',
		refunded: { status: 'accepted', reason: 'no_more_needed' },
		...volumes({ 'le-mille-e-una-fermata': [1] })
	});

	const coins = (key: string, days: number, pack: string, more: Partial<Transaction>) => {
		const found = state.packages.find(({ name }) => name === pack)!;
		const { title, amount, bonus = 0, price } = found;
		// coins includes the bonus, as a refund takes back the whole amount: 1000 coins with a
		// bonus of 100 are stored as 1100.
		const bought = { coinPackage: { name: title }, coins: amount + bonus, total: price };
		pay(`coins ${key}`, days, { kind: 'coins', ...bought, ...more });
	};
	coins('latest', -2, 'esploratore', { gateway: 'stripe', credit_card: '4242' });
	coins('paypal', -33, 'avventuriero', { gateway: 'paypal' });
	coins('unpaid', -34, 'avventuriero', { gateway: 'stripe', status: 'not_paid' });
	coins('android', -120, 'scout', { gateway: 'google' });
	// The status remains "paid", since a rejected refund doesn't undo the purchase.
	coins('rejected', -160, 'eroe', {
		gateway: 'apple',
		refunded: { status: 'rejected', reason: 'Parte dei VovUrid era già stata spesa.' }
	});

	const planId = (type: string, period: string) => idOf(`plan ${type} ${period}`);
	// The end day decides whether the subscription is active: [-138, -48] has ended, [-198, 12] is
	// running. By default lastSub is 30 days before the end, and monthsWithCoins is 1, so the
	// coins of that first month count as given.
	const subscribe = (name: string, days: [from: number, to: number], more: Partial<Subscription>) =>
		state.subscriptions.push({
			_id: idOf(`subscription ${name}`),
			userId: id(name),
			active: days[1] > 0,
			trial: false,
			autoRenewal: false,
			startDate: daysFromNow(days[0]),
			expires: daysFromNow(days[1]),
			lastSub: daysFromNow(days[1] - 30),
			billingPeriod: 'month',
			gateway: 'stripe',
			planId: planId('basic', 'month'),
			monthsWithCoins: 1,
			...more
		});
	subscribe('lettore', [-138, -48], {});
	subscribe('abbonato', [-198, 12], {
		autoRenewal: true,
		planId: planId('collectionist', 'month')
	});
	// lastSub must be set to undefined explicitly, because leaving it out would keep the default
	// date.
	subscribe('ondina', [-4, 10], { trial: true, gateway: '', lastSub: undefined });
	subscribe('marta_vignette', [-75, 15], {});
	// The change to the monthly plan only waits here; renewOrEnd applies it when the subscription
	// expires in 25 days.
	subscribe('zia_graphicnovel', [-340, 25], {
		autoRenewal: true,
		billingPeriod: 'year',
		gateway: 'paypal',
		planId: planId('basic', 'year'),
		changes: { planId: planId('basic', 'month') }
	});

	// Writes one receipt for every 30 days, beginning at since. The numbers have to fit the
	// subscriptions above: -138 + 3 * 30 = -48 and -198 + 7 * 30 = 12 are the days on which those
	// two expire.
	const months = (name: string, type: string, price: number, since: number, count: number) => {
		for (let month = 0; month < count; month++) {
			const start = since + month * 30;
			pay(`month ${name} ${month}`, start, {
				kind: 'subscription',
				userId: id(name),
				receiverId: id(name),
				gateway: 'stripe',
				credit_card: '4242',
				total: price,
				type,
				billingPeriod: 'month',
				subPeriod: { start: daysFromNow(start), end: daysFromNow(start + 30) }
			});
		}
	};
	months('lettore', 'basic', 4.99, -138, 3);
	months('abbonato', 'collectionist', 19.99, -198, 7);

	const offer = (name: string, days: number, specifications: Record<string, unknown>) =>
		state.coupons.push({
			_id: idOf(`coupon ${name}`),
			userId: reader,
			expirationDate: daysFromNow(days),
			specifications
		});
	offer('birthday', 21, { discount: 0.25, typeCoupon: 'onlyPersonalUse' });
	offer('credit', 60, { credit: 300, minAmountToPurchase: 900 });
	offer('many', 9, { discount: 0.15, minVolumesToPurchase: 3 });
	offer('editor', 2, { discount: 0.3, specificEditor: [{ name: 'Hoshimori' }] });
	const serie = findSerie(state, 'nonna-dinamite');
	// The coupon needs the title from the catalogue, so it is left out if the series isn't there.
	if (serie) {
		const { pathName, title } = serie;
		offer('serie', 40, { credit: 150, specificSeries: [{ pathName, titleIT: title.it }] });
	}

	// This replaces the whole list, so carts added to the state earlier would be lost.
	state.carts = [
		{ userId: reader, pathName: 'nonna-dinamite', volumes: [2, 3] },
		{ userId: reader, pathName: 'detective-sonnellino', volumes: [1] }
	];
}
