export interface FaqCategory {
	value: string;
	/** Translation key. */
	title: string;
	icon: string;
}

const icons = {
	functions: 'devices',
	shop: 'shopping_bag',
	coupon: 'redeem',
	transactions: 'paid',
	profile: 'manage_accounts'
};

export const faqCategories: readonly FaqCategory[] = Object.entries(icons).map(([value, icon]) => ({
	value,
	title: `ctx.support.faq.categories.${value}`,
	icon
}));
