import { createRawSnippet, tick } from 'svelte';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import '../../../app.css';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import ListPage from './ListPage.svelte';

interface Entry {
	_id: string;
	title?: string;
}

const card = createRawSnippet<[Entry, number]>((entry) => ({
	render: () => `<div style="height: 100px">${entry().title!.trim()}</div>`
}));
const skeleton = createRawSnippet(() => ({ render: () => '<i class="outline"></i>' }));

const pageOf = (from: number, length: number): Entry[] =>
	Array.from({ length }, (_, index) => ({
		_id: `${from + index}`,
		title: `Serie ${from + index}`
	}));

/** `pageFrom` returns the entries from a number on, or undefined to make the request fail. */
async function setUp(pageFrom: (start: number) => Entry[] | undefined) {
	const list = new PagedList<Entry>({
		load: async ({ lastItemId }) => {
			const page = pageFrom(Number(lastItemId ?? 0) + 1);
			if (!page) return { data: '', error: true, statusCode: 500 };
			return { data: { page, totalItems: 400 }, error: false, statusCode: 200 };
		}
	});
	return { list, ...(await showList(list)) };
}

async function showList(list: PagedList<Entry>) {
	const page = document.createElement('div');
	page.style.cssText = 'position: fixed; inset: 0; overflow-y: auto';
	document.body.append(page);
	const screen = await render(
		ListPage<Entry>,
		{ list, card, skeleton, view: 'rows', class: 'gap-0' },
		{ baseElement: page }
	);
	const cards = () => [...page.querySelectorAll('li')];
	return { screen, page, cards, drawn: () => cards().filter((li) => li.firstElementChild) };
}

test('keeps the cards after a failed page, which can be retried; a malformed record only hides its card', async () => {
	vi.spyOn(console, 'error').mockImplementation(() => {});
	let down = true;
	const { page, cards, screen } = await setUp((start) => {
		if (start > 1) return down ? undefined : pageOf(start, 3);
		return [...pageOf(1, 2), { _id: '3' }, null as never, { _id: '5', title: 'Serie 5' }];
	});
	const retry = screen.getByRole('button', { name: 'Riprova' });
	await expect.element(retry).toBeVisible();
	const texts = () => cards().flatMap((li) => (li.hidden ? [] : [li.textContent.trim()]));
	expect(texts()).toEqual(['Serie 1', 'Serie 2', 'Serie 5']);
	expect(page.querySelector('.outline')).toBeNull();
	down = false;
	await retry.click();
	await expect.poll(() => texts().slice(0, 4).at(-1)).toBe('Serie 6');
});

test("renders only cards near the screen, and restores the list's height on return", async () => {
	const { list, page, drawn, screen } = await setUp((start) => pageOf(start, 100));
	while (!list.complete) await list.more();
	await expect.poll(() => drawn().length).toBeLessThan(50);
	expect(page.scrollHeight).toBeGreaterThan(40_000);

	page.scrollTop = 20_000;
	await expect.poll(() => drawn().some((li) => li.textContent.trim() === 'Serie 203')).toBe(true);
	expect(drawn().length).toBeLessThan(50);
	page.style.display = 'none';
	// Wait until the list's own observer has run: observers are called in the order of their creation.
	await new Promise((resolve) => new IntersectionObserver(resolve).observe(page));
	await tick();
	page.style.display = '';
	expect(page.scrollHeight).toBeGreaterThan(40_000);
	await screen.unmount();

	const again = await showList(list);
	again.page.scrollTop = 20_000;
	expect(again.page.scrollTop).toBe(20_000);
	expect(document.elementFromPoint(50, 300)!.textContent).toMatch(/^Serie 20\d$/);
});

test('displays skeletons while loading, also after a search without results', async () => {
	let answer = (_length: number) => {};
	const list = new PagedList<Entry>({
		load: () =>
			new Promise((resolve) => {
				answer = (length) =>
					resolve({
						data: { page: pageOf(1, length), totalItems: length },
						error: false,
						statusCode: 200
					});
			})
	});
	const { page, cards } = await showList(list);
	const hasSkeletons = () => page.querySelector('.outline') !== null;
	expect(hasSkeletons()).toBe(true);
	answer(0);
	await expect.poll(hasSkeletons).toBe(false);
	void list.reload();
	await expect.poll(hasSkeletons).toBe(true);
	answer(2);
	await expect.poll(() => cards().length).toBe(2);
	void list.reload();
	await tick();
	expect(cards().length).toBe(2);
	expect(hasSkeletons()).toBe(false);
});

test("displays an error if a complete list can't be refreshed, and retries when opened again", async () => {
	let there = 1;
	const list = new PagedList<Entry>({
		load: async () =>
			there > 0
				? { data: { page: pageOf(1, there), totalItems: there }, error: false, statusCode: 200 }
				: { data: '', error: true, statusCode: 500 }
	});
	const { screen, cards } = await showList(list);
	await expect.poll(() => cards().length).toBe(1);
	there = 0;
	list.markStale();
	await expect.element(screen.getByRole('button', { name: 'Riprova' })).toBeVisible();
	expect(cards().length).toBe(1);
	await screen.unmount();

	there = 2;
	const again = await showList(list);
	await expect.poll(() => again.cards().length).toBe(2);
});
