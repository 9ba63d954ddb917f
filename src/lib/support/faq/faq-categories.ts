import type { IconName } from '#lib/kit/media/icons.ts';

export interface FaqCategory {
	value: string;
	/** Translation key. */
	title: string;
	icon: IconName;
}

const icons = {
	functions: 'devices',
	shop: 'shopping_bag',
	coupon: 'redeem',
	transactions: 'paid',
	profile: 'manage_accounts'
} as const;

export const faqCategories: readonly FaqCategory[] = Object.entries(icons).map(([value, icon]) => ({
	value,
	title: `ctx.support.faq.categories.${value}`,
	icon
}));
