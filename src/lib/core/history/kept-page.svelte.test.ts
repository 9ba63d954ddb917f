/*
 * Checks which page states `keepPage` hands back after a navigation and that they outlive their
 * component. `arrive` sets the navigation type and the history entry first, since `keepPage` reads
 * both when it is called. Both tests share the module's list of visits.
 */
import { navigating } from '$app/state';
import { expect, test, vi } from 'vitest';
import { keepPage } from './kept-page.svelte.ts';
import { logged, user } from '../stores.ts';

vi.mock('$app/state', () => ({ navigating: { type: null } }));
// The callback never runs here, so each state stays at the entry under which `arrive` stored it.
vi.mock('$app/navigation', () => ({ afterNavigate: () => {} }));

function arrive<State>(type: 'popstate' | 'link', entry: number, create: () => State): State {
	Object.assign(navigating, { type });
	history.replaceState({ 'sveltekit:metadata': { navigationIndex: entry } }, '');
	return keepPage(create);
}

test('restores the page state after Back, but not for a new visit or another user', () => {
	const first = arrive('link', 1, () => ({}));
	const second = arrive('link', 2, () => ({}));
	expect(second).not.toBe(first);
	expect(arrive('popstate', 1, () => ({}))).toBe(first);
	expect(arrive('popstate', 2, () => ({}))).toBe(second);

	// The new state takes over entry 2, which also ends the effect root of `second`.
	const renewed = arrive('link', 2, () => ({}));
	expect(renewed).not.toBe(second);
	logged.set('a new session of the same user');
	expect(arrive('popstate', 2, () => ({}))).toBe(renewed);
	user.set({ _id: 'sole' });
	expect(arrive('popstate', 2, () => ({}))).not.toBe(renewed);
});

test('derived values remain reactive after the component was destroyed', () => {
	class Count {
		value = $state(1);
		double = $derived(this.value * 2);
	}
	let count!: Count;
	const leave = $effect.root(() => {
		count = arrive('link', 1, () => new Count());
	});
	expect(count.double).toBe(2);
	// Destroys only the outer root, which stands in for the component. `begin` made the state in a
	// root of its own, so `double` still follows `value` from 4 to 8.
	leave();
	count.value = 4;
	expect(count.double).toBe(8);
});
