import type { Referral } from '#lib/core/records.ts';

export type ReferralMonth = NonNullable<Referral['referralsByMonth']>[number];

/** Groups the months by year in ascending order. */
export function groupReferralsByYear(
	months: readonly ReferralMonth[]
): [number, ReferralMonth[]][] {
	const years = new Map<number, ReferralMonth[]>();
	for (const month of months) years.set(month.year, [...(years.get(month.year) ?? []), month]);
	return [...years].sort(([one], [other]) => one - other);
}

/** Returns the sums. Earnings are in euros, rounded to cents. */
export function totalsOf(months: readonly ReferralMonth[]): { redeemed: number; earning: number } {
	const sum = (valueOf: (month: ReferralMonth) => number) =>
		months.reduce((total, month) => total + valueOf(month), 0);
	return {
		redeemed: sum(({ redeemed }) => redeemed),
		earning: Math.round(sum(({ earning }) => earning) * 100) / 100
	};
}
