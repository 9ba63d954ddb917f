import { createRawSnippet } from 'svelte';
import { afterEach, expect, test } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { logged } from '#lib/core/stores.ts';
import CoinPriceTag from './CoinPriceTag.svelte';
import Picture from './Picture.svelte';
import UserAvatar from './UserAvatar.svelte';

const DOT = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

afterEach(() => logged.set(''));

test('displays the placeholder for a broken image until `src` changes', async () => {
	const placeholder = createRawSnippet(() => ({ render: () => '<b>Nessuna immagine</b>' }));
	const screen = await render(Picture, { src: 'data:image/png;base64,AAAA', placeholder });
	await expect.element(screen.getByText('Nessuna immagine')).toBeInTheDocument();

	await screen.rerender({ src: DOT });
	const image = () => screen.container.querySelector('img');
	await expect.poll(() => image()?.classList.contains('opacity-0')).toBe(false);
	await screen.rerender({ src: '' });
	expect(image()).toBeNull();
});

test('avatars show pictures to signed-in users only', async () => {
	const { container } = await render(UserAvatar, { src: DOT });
	const address = () => container.querySelector('img')?.getAttribute('src');
	expect(address()).toBe('/icon/not_logged.svg');
	logged.set('token');
	await expect.poll(address).toBe(DOT);
});

test.each([
	[{ price: 4.99 }, '499', '499 VovUrid'],
	[{ price: 4.99, salePrice: 2.99 }, '499 299', '299 VovUrid invece di 499'],
	[{ price: 2.99, salePrice: 2.99 }, '299', '299 VovUrid'],
	[{ price: 2.99, salePrice: 3.99 }, '299', '299 VovUrid'],
	[{ price: 2.99, salePrice: 0 }, '299 0', '0 VovUrid invece di 299']
])('the price %o is displayed as "%s" and read aloud as "%s"', async (price, shown, heard) => {
	const { container } = await render(CoinPriceTag, { price });
	const textOf = (selector: string) =>
		[...container.querySelectorAll(selector)].map((part) => part.textContent.trim()).join(' ');
	expect(textOf('[aria-hidden=true]')).toBe(shown);
	await expect.poll(() => textOf('.sr-only')).toBe(heard);
});
