import { tick } from 'svelte';
import { expect, onTestFinished, test, vi } from 'vitest';
import { remounts } from '../history/remount-screens.ts';
import { user } from '../stores.ts';
import { FilteredList } from './filtered-list.svelte.ts';
import { PagedList, type GrowingList } from './paged-list.svelte.ts';

const answer = (ids: string[], totalItems = ids.length) => ({
	data: { page: ids.map((_id) => ({ _id })), totalItems },
	error: false as const,
	statusCode: 200
});
const failure = { data: '', error: true as const, statusCode: 500 };

/** Simulates a component that renders the list. Returns a function that unmounts it. */
function show(list: GrowingList<{ _id: string }>) {
	let shown = $state('');
	const leave = $effect.root(() => {
		$effect(() => void (shown = list.items.map(({ _id }) => _id).join('')));
	});
	onTestFinished(leave);
	return { text: () => shown, leave };
}

test('reloads a stale list when it is displayed, also during a request', async () => {
	const first = Promise.withResolvers<ReturnType<typeof answer>>();
	const load = vi
		.fn()
		.mockReturnValueOnce(first.promise)
		.mockResolvedValueOnce(answer(['a', 'new']))
		.mockResolvedValue(answer(['newer']));
	const list = new PagedList<{ _id: string }>({ load });
	list.markStale();
	show(list).leave();
	await tick();
	expect(load).not.toHaveBeenCalled();

	const arriving = list.more();
	list.markStale();
	first.resolve(answer(['a']));
	await arriving;
	expect(load).toHaveBeenCalledTimes(1);
	const screen = show(new FilteredList(list, ({ _id }) => _id !== 'a'));
	await expect.poll(screen.text).toBe('new');
	list.markStale();
	await expect.poll(screen.text).toBe('newer');

	screen.leave();
	await tick();
	list.markStale();
	await tick();
	expect(load).toHaveBeenCalledTimes(3);
});

test('reloads a stale list after a failure when the user retries', async () => {
	const load = vi
		.fn()
		.mockResolvedValueOnce(answer(['a']))
		.mockResolvedValueOnce(failure)
		.mockResolvedValueOnce(answer(['a', 'new']));
	const list = new PagedList<{ _id: string }>({ load });
	await list.more();
	const { text } = show(list);
	list.markStale();
	await expect.poll(() => list.error).toBe(true);
	await tick();
	expect(load).toHaveBeenCalledTimes(2);
	await list.more();
	await expect.poll(text).toBe('anew');
});

test('after a sign-in, reloads displayed lists, but loads no others', async () => {
	const load = vi.fn().mockResolvedValue(answer(['a']));
	const loaded = new PagedList<{ _id: string }>({ load });
	const collapsed = new PagedList<{ _id: string }>({ load });
	await loaded.more();
	show(loaded);
	show(collapsed);
	await tick();
	user.set({ _id: 'ada' });
	remounts.update((count) => count + 1);
	await expect.poll(() => load.mock.calls.length).toBe(2);
	expect(collapsed.loading).toBe(false);
});
