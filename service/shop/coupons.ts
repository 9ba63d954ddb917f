import type { User } from '../accounts/model.ts';
import { bodyOf, requireText, requireUser } from '../request.ts';
import type { Serie } from '../catalogue/model.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { newId, type State } from '../state.ts';
import type { Coupon } from './model.ts';
import { walletOf } from './money.ts';
import { referralOf } from './referral.ts';

interface Specifications {
	typeCoupon?: string;
	discount?: number;
	credit?: number;
	minVolumesToPurchase?: number;
	minAmountToPurchase?: number;
	specificSeries?: { pathName: string }[];
	specificEditor?: { name: string }[];
}

const isOver = (date: string) => Date.parse(date) < now().getTime();

function couponsOf(state: State, userId: string) {
	return state.coupons
		.filter((one) => one.userId === userId && !isOver(one.expirationDate))
		.map(({ _id, expirationDate, specifications }) => ({ _id, expirationDate, specifications }));
}

/** Returns the discounted price, or responds with 400 if the coupon doesn't apply to the purchase. */
export function withCoupon(
	coupon: Coupon,
	purchase: { total: number; volumes: number; series: Serie[]; gift: boolean }
): number {
	const rules = coupon.specifications as Specifications;
	const { total, volumes, series, gift } = purchase;
	const fits =
		!isOver(coupon.expirationDate) &&
		!(gift && rules.typeCoupon === 'onlyPersonalUse') &&
		volumes >= (rules.minVolumesToPurchase ?? 0) &&
		total >= (rules.minAmountToPurchase ?? 0) &&
		series.every(({ pathName, editors }) => {
			const { specificSeries: paths = [], specificEditor: names = [] } = rules;
			return (
				(!paths.length || paths.some((one) => one.pathName === pathName)) &&
				(!names.length || names.some(({ name }) => editors.some((one) => one.editor.name === name)))
			);
		});
	if (!fits) fail(400, 'COUPON_ERROR.COUPON_NOT_VALID');
	if (rules.credit) return Math.max(0, total - rules.credit);
	// Uses whole percentages, since fractions such as 0.57 have no exact binary representation.
	return Math.ceil((total * (100 - Math.round((rules.discount ?? 0) * 100))) / 100);
}

export function giveCoupon(
	state: State,
	userId: string,
	specifications: Record<string, unknown>,
	expirationDate: string
): void {
	state.coupons.push({ _id: newId(state), userId, expirationDate, specifications });
}

function redeem(state: State, user: User, typed: string) {
	const text = typed.trim().toUpperCase();
	const code = state.codes.find((one) => one.code === text);
	if (!code) return referralOf(state, user, text);
	const area = code.kind === 'coupon' ? 'COUPON_ERROR' : 'GIFT_CARD_ERROR';
	if (isOver(code.expires)) {
		fail(410, `${area}.${code.kind === 'coupon' ? 'CODE_EXPIRED' : 'GIFT_CARD_IS_EXPIRED'}`);
	}
	if (code.redeemedBy.includes(user._id)) fail(409, 'COUPON_ERROR.CODE_ALREADY_REDEEMED');
	if (code.kind === 'gift_card') {
		if (code.redeemedBy.length) fail(409, 'PAYMENT_ERROR.CODE_NOT_VALID');
		code.redeemedBy.push(user._id);
		walletOf(state, user._id).bonusCoins += code.value;
		return { codeType: 'gift_card', value: code.value };
	}
	code.redeemedBy.push(user._id);
	const monthAhead = new Date(now().getTime() + 30 * 24 * 60 * 60 * 1000).toISOString();
	giveCoupon(state, user._id, code.specifications ?? {}, monthAhead);
	return { codeType: 'coupon', value: couponsOf(state, user._id) };
}

export const couponRoutes: Routes = (app, state) => {
	app.post(`${main}/coupons/mine`, (request) => {
		const coupons = couponsOf(state, requireUser(request)._id);
		return coupons.length ? coupons : fail(404, 'COUPON_ERROR.NO_COUPONS_AVAILABLE');
	});

	app.post(`${main}/payments/checkCode`, (request) => {
		const user = requireUser(request);
		return redeem(state, user, requireText(bodyOf<{ code: string }>(request).code, 'code'));
	});
};
