import { expect, test } from 'vitest';
import { RowQueue } from './row-queue.ts';

interface Case {
	name: string;
	/** Rows added at the start; `during` lists rows added while the given row is loading. */
	added: number[];
	during?: Record<number, number[]>;
	failing?: number[];
	requests: number[];
}

test.each<Case>([
	{
		name: 'loads the most recently added row next',
		added: [4],
		during: { 4: [5, 6, 7] },
		requests: [4, 7, 6, 5]
	},
	{
		name: 'loads rows added in the same tick in reverse order',
		added: [3, 4, 5],
		requests: [5, 4, 3]
	},
	{
		name: 'continues after a row that failed to load',
		added: [4],
		during: { 4: [5] },
		failing: [4],
		requests: [4, 5]
	}
])('$name', async ({ added, during = {}, failing = [], requests }) => {
	const requested: number[] = [];
	const queue = new RowQueue<number>(async (row) => {
		requested.push(row);
		await Promise.resolve();
		for (const next of during[row] ?? []) queue.add(next);
		if (failing.includes(row)) throw new Error('No network');
	});
	for (const row of added) queue.add(row);
	await new Promise((resolve) => setTimeout(resolve));
	expect(requested).toEqual(requests);
});
