import { daysFromNow, italianTime } from '../clock.ts';
import { dice } from '../seed/dice.ts';
import { findUser, idOf, type State } from '../state.ts';
import type { Code } from './model.ts';
import { seedPayments } from './seed-payments.ts';
import { seedSeason } from './seed-season.ts';

const packages: [name: string, amount: number, price: number, bonus?: number][] = [
	['scout', 200, 1.99],
	['esploratore', 500, 4.99],
	['avventuriero', 1000, 9.99, 50],
	['eroe', 2000, 19.99, 150],
	['mastro', 5000, 49.99, 500],
	['leggenda', 10000, 99.99, 1500],
	['custom', 100, 0.99]
];

export function seedShop(state: State): void {
	const id = (name: string) => findUser(state, name)!._id;
	state.packages = packages.map(([name, amount, price, bonus]) => ({
		_id: idOf(`package ${name}`),
		name,
		title: name[0]!.toUpperCase() + name.slice(1),
		amount,
		bonus,
		price
	}));
	state.plans = [
		{ type: 'basic', renewalPeriod: 'month', price: 4.99 },
		{ type: 'basic', renewalPeriod: 'year', price: 49.9, offer: 39.9 },
		{ type: 'collectionist', renewalPeriod: 'month', price: 19.99, offer: 14.99 },
		{ type: 'collectionist', renewalPeriod: 'year', price: 199.9 }
	].map(({ type, renewalPeriod, price, offer }) => ({
		_id: idOf(`plan ${type} ${renewalPeriod}`),
		type: type as 'basic' | 'collectionist',
		renewalPeriod: renewalPeriod as 'month' | 'year',
		price,
		promo: offer
			? [{ _id: idOf(`promo ${type}`), price: offer, expirationPromo: daysFromNow(25) }]
			: []
	}));

	const code = (text: string, more: Partial<Code>): Code => ({
		code: text,
		kind: 'coupon',
		value: 0,
		expires: daysFromNow(365),
		redeemedBy: [],
		...more
	});
	state.codes = [
		code('BENVENUTO20', { specifications: { discount: 0.2 } }),
		code('LEGGO500', { specifications: { credit: 500, minAmountToPurchase: 1000 } }),
		code('GIAUSATO', { specifications: { discount: 0.1 }, redeemedBy: [id('lettore')] }),
		code('TROPPOTARDI', { specifications: { discount: 0.5 }, expires: daysFromNow(-3) }),
		code('REGALO1000', { kind: 'gift_card', value: 1000 }),
		code('REGALOPRESO', { kind: 'gift_card', value: 1000, redeemedBy: [id('ondina')] }),
		code('REGALOVECCHIO', { kind: 'gift_card', value: 500, expires: daysFromNow(-30) })
	];

	const friends = ['signor_inchiostro', 'marta_vignette', 'kenji_di_latina', 'ondina'];
	state.referrals = [
		{
			userId: id('lettore'),
			code: 'LETTORE24',
			influencer: false,
			uses: friends.map((name, index) => ({
				userId: id(name),
				date: daysFromNow(-index * 40 - 1)
			})),
			byMonth: []
		},
		{
			userId: id('zia_graphicnovel'),
			code: 'ZIALEGGE',
			influencer: true,
			uses: [],
			byMonth: monthsOfFame()
		},
		{
			userId: id('capitan_divano'),
			code: 'DIVANOPIENO',
			influencer: false,
			uses: state.users.slice(12, 22).map(({ _id }) => ({ userId: _id, date: daysFromNow(-50) })),
			byMonth: []
		},
		{
			userId: id('gigi_edicola'),
			code: 'EDICOLACHIUSA',
			influencer: false,
			expires: daysFromNow(-10),
			uses: [],
			byMonth: []
		}
	];

	const luck = dice('wallets');
	state.wallets = state.users
		.filter(({ username }) => username !== 'nuovo')
		.map(({ _id }) => ({
			userId: _id,
			balance: luck.between(0, 60) * 50,
			bonusCoins: luck.between(0, 6) * 50
		}));
	Object.assign(state.wallets[0]!, { balance: 1850, bonusCoins: 250 });

	seedPayments(state);
	seedSeason(state);
}

function monthsOfFame() {
	const luck = dice('influencer');
	const month = new Intl.DateTimeFormat('it', { month: 'long' });
	const today = new Date(italianTime(0, '12:00'));
	return Array.from({ length: 17 }, (_, index) => {
		const date = new Date(today.getUTCFullYear(), today.getUTCMonth() - index);
		const redeemed = luck.between(4, 60);
		const earning = redeemed * 0.5;
		return { year: date.getFullYear(), month: month.format(date), redeemed, earning };
	}).reverse();
}
