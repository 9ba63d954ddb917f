import { expect, test } from 'vitest';
import { groupReferralsByYear, totalsOf } from './referral-years.ts';

const month = (year: number, month: string, redeemed: number, earning: number) => ({
	year,
	month,
	redeemed,
	earning
});

test('sums a code’s earnings by year', () => {
	const months = [
		month(2025, 'marzo', 3, 0.1),
		month(2025, 'febbraio', 1, 0.2),
		month(2024, 'dicembre', 4, 2.5)
	];
	expect(groupReferralsByYear(months)).toEqual([
		[2024, [months[2]]],
		[2025, [months[0], months[1]]]
	]);
	expect(totalsOf(months.slice(0, 2))).toEqual({ redeemed: 4, earning: 0.3 });
	expect(totalsOf([])).toEqual({ redeemed: 0, earning: 0 });
});
