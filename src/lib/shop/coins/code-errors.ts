const TEXTS: Record<string, string> = {
	'COUPON_ERROR.CODE_ALREADY_REDEEMED': 'only_once',
	'COUPON_ERROR.CODE_EXPIRED': 'expired',
	'COUPON_ERROR.CODE_NOT_FOUND': 'not_found',
	'REFERRAL_ERROR.YOU_CAN_USE_THIS_CODE_ONLY_ONCE': 'only_once',
	'REFERRAL_ERROR.REFERRAL_IS_EXPIRED': 'expired',
	'REFERRAL_ERROR.USER_NOT_VERIFIED': 'not_verified',
	'REFERRAL_ERROR.YOU_CANNOT_USE_YOUR_OWN_REFERRAL_CODE': 'cannot_use_your_own',
	'REFERRAL_ERROR.REFERRAL_ALREADY_USED_BY_10_USERS': 'already_used_by_10',
	'REFERRAL_ERROR.CODE_IS_USABLE_ONLY_FOR_THE_FIRST_PURCHASE': 'only_first_purchase',
	'GIFT_CARD_ERROR.GIFT_CARD_IS_EXPIRED': 'gift_card_expired',
	'PAYMENT_ERROR.CODE_NOT_FOUND': 'not_found',
	'PAYMENT_ERROR.CODE_NOT_VALID': 'not_valid'
};

/** Returns the translation key for an error code of the service. */
export const codeErrorKey = (error: string) =>
	`ctx.coin_packages.code.error.${TEXTS[error] ?? 'generic'}`;
