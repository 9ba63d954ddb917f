export { referralLoad as load } from '#lib/shop/referral/referral-load.ts';
