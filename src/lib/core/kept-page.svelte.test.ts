import { navigating } from '$app/state';
import { beforeEach, expect, test, vi } from 'vitest';
import { keepPage } from './kept-page.svelte.ts';
import { logged } from './stores.ts';

vi.mock('$app/state', () => ({ navigating: { type: null } }));

const arrive = (type: 'popstate' | 'link', path: string) => {
	Object.assign(navigating, { type });
	history.replaceState(null, '', path);
	return keepPage(() => ({}));
};

beforeEach(() => logged.set('luna'));

test('who comes back finds the page as it was; a new visit or another user gets a new one', () => {
	const library = arrive('link', '/library');
	const search = arrive('link', '/search');
	expect(search).not.toBe(library);
	expect(arrive('popstate', '/library')).toBe(library);

	const renewed = arrive('link', '/library');
	expect(renewed).not.toBe(library);
	logged.set('sole');
	expect(arrive('popstate', '/library')).not.toBe(renewed);
});

test('what is derived in it lives on when its component has gone', () => {
	let shown!: { count: number; readonly double: number };
	const leave = $effect.root(() => {
		Object.assign(navigating, { type: 'link' });
		shown = keepPage(() => {
			let count = $state(1);
			const double = $derived(count * 2);
			return {
				get count() {
					return count;
				},
				set count(value) {
					count = value;
				},
				get double() {
					return double;
				}
			};
		});
	});
	expect(shown.double).toBe(2);
	leave();
	shown.count = 4;
	expect(shown.double).toBe(8);
});
