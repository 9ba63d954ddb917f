import { goto } from '$app/navigation';
import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import Link from './Link.svelte';

vi.mock('$app/navigation', () => ({ goto: vi.fn() }));
vi.mock('$app/state', () => ({ page: { url: new URL('http://app/home') } }));

test('with stopPropagation, a link navigates without a click on its parent element', async () => {
	const { container } = await render(Link, { href: '/library', stopPropagation: true });
	const card = vi.fn();
	container.addEventListener('click', card);
	const tap = new MouseEvent('click', { bubbles: true, cancelable: true });
	container.querySelector('a')!.dispatchEvent(tap);
	expect(card).not.toHaveBeenCalled();
	expect(tap.defaultPrevented).toBe(true);
	expect(goto).toHaveBeenCalledWith('/library');
});
