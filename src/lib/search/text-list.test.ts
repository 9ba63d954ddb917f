import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TextList } from './text-list.svelte.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('displays the results of the last text typed even if responses arrive out of order', async () => {
	const delays: Record<string, number> = { n: 1000, narr: 100 };
	const requested: string[] = [];
	const { list, ...typed } = create(async (text) => {
		requested.push(text);
		await new Promise((resolve) => setTimeout(resolve, delays[text]));
		return [{ _id: text }];
	});
	for (const text of ['n', 'na', 'nar', 'narr']) {
		typed.find(text);
		await vi.advanceTimersByTimeAsync(50);
	}
	await vi.advanceTimersByTimeAsync(2000);
	expect(requested).toEqual(['n', 'narr']);
	expect(list.items).toEqual([{ _id: 'narr' }]);
});

function create(respond: (text: string) => Promise<{ _id: string }[]>) {
	const texts = new TextList<{ _id: string }>({
		search: async ({ filter }) => {
			const page = await respond(filter!.name as string);
			return { error: false, statusCode: 200, data: { page, totalItems: page.length } };
		},
		requestFor: (name) => ({ filter: { name } }),
		sortValueOf: ({ _id }) => _id
	});
	return { list: texts.list, find: (text: string) => texts.find(text) };
}
