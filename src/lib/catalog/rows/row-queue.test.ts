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
	{
		name: 'a failed row stops no other',
		seen: [4],
		during: { 4: [5] },
		failing: [4],
		calls: [4, 5]
	}
])('$name', async ({ seen, during = {}, failing = [], calls }) => {
	const asked: number[] = [];
	const queue = new RowQueue<number>(async (row) => {
		asked.push(row);
		await Promise.resolve();
		for (const next of during[row] ?? []) queue.add(next);
		if (failing.includes(row)) throw new Error('No network');
	});
	for (const row of seen) queue.add(row);
	await new Promise((resolve) => setTimeout(resolve));
	expect(asked).toEqual(calls);
});
