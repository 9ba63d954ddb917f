/*
 * Checks in a browser that choosing a found entry stops the search that typing has just scheduled.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { sleep } from '#lib/core/helpers.ts';
import SearchSelect from './SearchSelect.svelte';

afterEach(() => vi.unstubAllGlobals());

test('selecting an entry cancels the pending search', async () => {
	const page = [{ _id: '1', username: 'ondina', userId: '2' }];
	// Creates a new response for each call, because a body can be read only once.
	const friends = vi.fn(async () => new Response(JSON.stringify({ page, totalItems: 1 })));
	vi.stubGlobal('fetch', friends);
	const onItemClicked = vi.fn();
	const screen = await render(SearchSelect, { itemKey: 'username', onItemClicked });
	const field = screen.getByRole('textbox');
	await field.fill('on');
	const found = screen.getByRole('listitem').getByRole('button');
	await expect.element(found).toHaveTextContent('ondina');

	// Dispatches the event directly, because simulated typing could take longer than the debounce delay.
	const input = field.element() as HTMLInputElement;
	input.value = 'ond';
	input.dispatchEvent(new InputEvent('input', { bubbles: true }));
	// Clicks in the same task as the input event, so no timer can fire in between.
	(found.element() as HTMLElement).click();
	expect(onItemClicked).toHaveBeenCalledOnce();
	await expect.element(field).toHaveValue('ondina');
	// Gives a search that wasn't cancelled the time to run. It would then show up as a second
	// request or a reopened list.
	await sleep(500);
	expect(found.query()).toBeNull();
	expect(friends).toHaveBeenCalledOnce();
});
