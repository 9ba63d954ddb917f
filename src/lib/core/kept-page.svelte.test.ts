import { navigating } from '$app/state';
import { expect, test, vi } from 'vitest';
import { keepPage } from './kept-page.svelte.ts';
import { logged } from './stores.ts';

vi.mock('$app/state', () => ({ navigating: { type: null } }));

function arrive<State>(type: 'popstate' | 'link', path: string, create: () => State): State {
	Object.assign(navigating, { type });
	history.replaceState(null, '', path);
	return keepPage(create);
}

test('who comes back finds the page as it was; a new visit or another user gets a new one', () => {
	const library = arrive('link', '/library', () => ({}));
	expect(arrive('link', '/search', () => ({}))).not.toBe(library);
	expect(arrive('popstate', '/library', () => ({}))).toBe(library);

	const renewed = arrive('link', '/library', () => ({}));
	expect(renewed).not.toBe(library);
	logged.set('sole');
	expect(arrive('popstate', '/library', () => ({}))).not.toBe(renewed);
});

test('what is derived in it lives on when its component has gone', () => {
	class Count {
		value = $state(1);
		double = $derived(this.value * 2);
	}
	let count!: Count;
	const leave = $effect.root(() => {
		count = arrive('link', '/library', () => new Count());
	});
	expect(count.double).toBe(2);
	leave();
	count.value = 4;
	expect(count.double).toBe(8);
});
