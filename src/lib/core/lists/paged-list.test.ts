import { expect, test, vi } from 'vitest';
import { PagedList } from './paged-list.svelte.ts';
import type { Cursor } from '../records.ts';

const entries = (...ids: string[]) => ids.map((_id) => ({ _id }));
const answer = (ids: string[], totalItems: number) => ({
	data: { page: entries(...ids), totalItems },
	error: false as const,
	statusCode: 200
});
const failure = { data: undefined, error: true, statusCode: 500 };
const shown = (list: PagedList<{ _id: string }>) => list.items.map(({ _id }) => _id).join('');

test('loads pages by cursor without duplicates, and ends with an empty or repeated page', async () => {
	const load = vi
		.fn<(cursor: Cursor) => Promise<ReturnType<typeof answer>>>()
		.mockResolvedValueOnce(answer(['a', 'b'], 9))
		.mockResolvedValueOnce(answer(['b', 'c'], 9))
		.mockResolvedValueOnce(answer([], 9));
	const list = new PagedList({ load, limit: 2 });
	await list.more();
	list.remove('b');
	await list.more();
	expect(load.mock.calls[1]![0].lastItemId).toBe('b');
	expect(shown(list)).toBe('abc');
	expect(list.complete).toBe(false);
	await list.more();
	await list.more();
	expect(load).toHaveBeenCalledTimes(3);
	expect(list.complete).toBe(true);

	const changed = { _id: 'c', text: 'new' };
	list.prepend(changed);
	expect([shown(list), list.items[0]]).toEqual(['cab', changed]);

	load.mockResolvedValue(answer(['a', 'b'], 9));
	await list.reload();
	await list.more();
	expect([shown(list), list.complete]).toEqual(['ab', true]);
});

test('keeps its items after an error and can retry', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a'], 2))
		.mockResolvedValueOnce(failure)
		.mockResolvedValueOnce(answer(['b'], 2));
	const list = new PagedList<{ _id: string }>({ load });
	await list.more();
	await list.more();
	expect([shown(list), list.error]).toEqual(['a', true]);
	await list.more();
	expect([shown(list), list.error, list.complete]).toEqual(['ab', false, true]);
});

/** Service whose pages have two entries at most. */
const pagesOfTwo =
	(ids: string[]) =>
	async ({ limit = 0, lastItemId }: Cursor) => {
		const start = lastItemId ? ids.indexOf(lastItemId) + 1 : 0;
		return answer(ids.slice(start, start + Math.min(limit, 2)), ids.length);
	};

test('a refresh keeps all entries, even if the service limits the length of a page', async () => {
	const ids = [...'abcdef'];
	const list = new PagedList({ load: pagesOfTwo(ids), limit: 2 });
	await list.more();
	await list.more();
	await list.more();
	ids.splice(1, 1);
	const refreshing = list.refresh();
	expect(shown(list)).toBe('abcdef');
	await refreshing;
	expect([shown(list), list.complete]).toEqual(['acdef', true]);
});

test.each([
	['pages', pagesOfTwo([...'abcdef'])],
	['the whole list each time', async () => answer([...'abcdef'], 6)]
])('ends a list of unknown length, also after a refresh, if it gets %s', async (_, loadPage) => {
	const load = async (cursor: Cursor) => {
		const { data, ...response } = await loadPage(cursor);
		return { ...response, data: { ...data, totalItems: Infinity } };
	};
	const list = new PagedList({ load, limit: 2 });
	while (!list.complete) await list.more();
	expect([shown(list), list.totalItems]).toEqual(['abcdef', 6]);
	await list.refresh();
	while (!list.complete) await list.more();
	expect([shown(list), list.totalItems]).toEqual(['abcdef', 6]);
});

test('a linked entry is displayed as soon as its page is loaded', async () => {
	const list = new PagedList({ load: pagesOfTwo([...'abcdef']), limit: 2 });
	expect([await list.loadUntil('b'), shown(list)]).toEqual([true, 'ab']);
});

test('a malformed record at the end of a page hides no other entry', async () => {
	const list = new PagedList({ load: pagesOfTwo(['a', '', 'b', 'c']), limit: 2 });
	expect([await list.loadUntil('c'), shown(list)]).toEqual([true, 'abc']);
});

test('the latest request wins', async () => {
	const late = Promise.withResolvers<ReturnType<typeof answer>>();
	const load = vi
		.fn()
		.mockReturnValueOnce(late.promise)
		.mockResolvedValue(answer(['new'], 1));
	const list = new PagedList<{ _id: string }>({ load });
	const first = list.reload();
	await list.reload();
	late.resolve(answer(['old'], 1));
	await first;
	expect(shown(list)).toBe('new');
});

test('hidden entries don’t affect pagination', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a', 'b'], 3))
		.mockResolvedValueOnce(answer(['c'], 3));
	const list = new PagedList<{ _id: string }>({ load, shows: ({ _id }) => _id === 'c' });
	await list.more();
	expect([list.items, list.empty]).toEqual([[], false]);
	await list.more();
	expect(load.mock.calls[1]![0].lastItemId).toBe('b');
	expect([shown(list), list.complete]).toEqual(['c', true]);
});

test('keeps a linked entry at the top until a reload', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a', 'b'], 3))
		.mockResolvedValueOnce(answer(['c'], 3))
		.mockResolvedValue(answer(['a', 'b', 'c'], 3));
	const list = new PagedList<{ _id: string }>({ load });
	list.pin({ _id: 'c' });
	await list.more();
	expect([shown(list), list.complete]).toEqual(['cab', false]);
	await list.more();
	expect([shown(list), list.complete]).toEqual(['cab', true]);
	await list.reload();
	expect(shown(list)).toBe('abc');
});

test('loads pages until it contains an entry, or reports that it is missing', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a'], 4))
		.mockResolvedValueOnce(answer(['b', 'c'], 4))
		.mockResolvedValueOnce(answer(['d'], 4));
	const list = new PagedList<{ _id: string }>({ load, limit: 1 });
	void list.more();
	expect(await list.loadUntil('c')).toBe(true);
	expect(await list.loadUntil('d', 0)).toBe(false);
	expect(shown(list)).toBe('abc');
	expect(await list.loadUntil('gone')).toBe(false);
	expect([shown(list), load.mock.calls.length]).toEqual(['abcd', 3]);
});

test('counts a new entry at the end without showing it too early', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a', 'b'], 1))
		.mockResolvedValueOnce(answer(['c', 'd'], 3));
	const list = new PagedList<{ _id: string }>({ load });
	await list.more();
	list.lengthen();
	expect(await list.loadUntil('d')).toBe(true);
	expect([shown(list), list.complete]).toEqual(['abcd', true]);
});
