import { expect, test } from 'vitest';
import { RowQueue } from './row-queue.ts';

interface Case {
	name: string;
	/** Rows seen at the start, and those seen while a row is on its way. */
	seen: number[];
	during?: Record<number, number[]>;
	failing?: number[];
	calls: number[];
}

test.each<Case>([
	{
		name: 'the row seen last comes next',
		seen: [4],
		during: { 4: [5, 6, 7] },
		calls: [4, 7, 6, 5]
	},
	{ name: 'rows of one step are sorted before the first call', seen: [3, 4, 5], calls: [5, 4, 3] },
	{ name: 'rows of the first answer are not asked for', seen: [0, 1, 2, 3], calls: [3] },
	{
		name: 'a row is asked for once, however often it is seen',
		seen: [4, 4],
		during: { 4: [4, 5, 5], 5: [4, 5] },
		calls: [4, 5]
	},
	{
		name: 'a failed row stops no other, and is asked for again when seen again',
		seen: [4],
		during: { 4: [5], 5: [4] },
		failing: [4],
		calls: [4, 5, 4]
	}
])('$name', async ({ seen, during = {}, failing = [], calls }) => {
	const asked: number[] = [];
	const queue = new RowQueue(
		async (row) => {
			const first = !asked.includes(row);
			asked.push(row);
			await Promise.resolve();
			if (first) for (const next of during[row] ?? []) queue.add(next);
			if (first && failing.includes(row)) throw new Error('No network');
			return true;
		},
		[0, 1, 2]
	);
	for (const row of seen) queue.add(row);
	await new Promise((resolve) => setTimeout(resolve));
	expect(asked).toEqual(calls);
});
