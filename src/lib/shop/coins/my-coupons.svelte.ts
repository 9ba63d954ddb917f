import { getMyCoupons } from '#lib/core/api/shop.ts';
import type { Coupon, RedeemCodeResult } from '#lib/core/records.ts';

/** The coupons that the user has, and those that typed codes bring. */
export class MyCoupons {
	/** The newest last; nothing until they have come. */
	list = $state.raw<Coupon[]>();
	failed = $state(false);

	constructor() {
		void this.load();
	}

	load = async (): Promise<void> => {
		this.failed = false;
		const { data, error } = await getMyCoupons();
		// A code may have brought newer ones meanwhile.
		if (error) this.failed = !this.list;
		else this.list ??= data;
	};

	/** Tells whether the code was for a coupon. */
	add(result: RedeemCodeResult): boolean {
		if (result.codeType !== 'coupon') return false;
		this.list = result.value;
		this.failed = false;
		return true;
	}
}

/** The text that tells what a code has done. */
export const redeemedKey = (result: RedeemCodeResult) =>
	'name' in result ? 'ctx.coin_packages.code.referral.desc_2' : 'ctx.coupons.code_redeemed';
