import { beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import '../../../app.css';
import { logged } from '#lib/core/stores.ts';
import type { CardSerie } from './card-context.ts';
import CoverPicture from './CoverPicture.svelte';
import SelectableSerieCard from './SelectableSerieCard.svelte';
import SerieCard from './SerieCard.svelte';
import SerieOngoingOptions from './SerieOngoingOptions.svelte';

const mocks = vi.hoisted(() => ({
	goto: vi.fn(),
	openSerie: vi.fn(),
	updateLibraryStatus: vi.fn(),
	removeSerieFromLibrary: vi.fn(),
	showNotice: vi.fn(),
	showMissing: vi.fn()
}));
vi.mock('$app/navigation', () => ({ goto: mocks.goto, onNavigate: () => {} }));
vi.mock('$app/state', () => ({ page: { state: {}, url: new URL('http://localhost/') } }));
vi.mock('#lib/core/history/history.ts', () => ({
	openPopup: vi.fn(),
	historySettled: async () => {}
}));
vi.mock('#lib/core/history/open-serie.ts', () => ({ openSerie: mocks.openSerie }));
vi.mock('#lib/core/notice.ts', () => mocks);
vi.mock('#lib/core/api/users.ts', () => mocks);

beforeEach(() => vi.clearAllMocks());

const serie = (pathName: string, more: Partial<CardSerie> = {}): CardSerie => ({
	pathName,
	title: { it: `Serie ${pathName}` },
	coverImage: '',
	...more
});

test('a tap opens the series or the reader', async () => {
	const onItemClicked = vi.fn();
	const screen = await render(SerieCard, { serie: serie('a'), onItemClicked });
	await screen.getByRole('button').click();
	expect(mocks.openSerie).toHaveBeenCalledWith('a');
	expect(onItemClicked).toHaveBeenCalledOnce();

	await screen.rerender({ showReaderButton: true });
	await screen.getByRole('button').first().click();
	expect(mocks.goto).toHaveBeenCalledWith('/serie/a/1/1/1/reader');
	expect(onItemClicked).toHaveBeenCalledOnce();
});

test('a card inside a button isn’t a button itself', async () => {
	const screen = await render(SerieCard, { serie: serie('a'), preventClick: true });
	expect(screen.getByRole('button').query()).toBeNull();
	await screen.getByText('Serie a').click();
	expect(mocks.openSerie).not.toHaveBeenCalled();
});

test('a card can be selected up to the limit and deselected', async () => {
	const tell = { onLimitReached: vi.fn(), onLimitReset: vi.fn(), onCardClicked: vi.fn() };
	const group = [serie('a'), serie('b')];
	const screen = await render(SelectableSerieCard, { serie: serie('c'), limit: 2, group, ...tell });
	const card = screen.getByRole('checkbox');
	await card.click();
	await expect.element(card).not.toBeChecked();
	expect(tell.onLimitReached).toHaveBeenCalledOnce();

	await screen.rerender({ limit: 3 });
	await card.click();
	await expect.element(card).toBeChecked();
	await card.click();
	await expect.element(card).not.toBeChecked();
	expect(tell.onLimitReset).toHaveBeenCalledOnce();
	expect(tell.onCardClicked).toHaveBeenCalledTimes(2);
});

test('displays a placeholder for a broken cover', async () => {
	const DOT = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
	const screen = await render(CoverPicture, { src: 'data:image/png;base64,AAAA', alt: 'cover' });
	const placeholder = () => screen.container.querySelector('[class*=vorlan_with_text]');
	await expect.poll(() => screen.getByAltText('cover').query()).toBeNull();
	expect(placeholder()).not.toBeNull();
	await screen.rerender({ src: DOT });
	await expect.poll(placeholder).toBeNull();
	await expect.element(screen.getByAltText('cover')).toBeInTheDocument();
});

test('keeps the series in the list if the request fails', async () => {
	logged.set('a session');
	const onRemoveSerieFromOngoingArray = vi.fn();
	mocks.updateLibraryStatus.mockResolvedValueOnce({ error: true, data: '' });
	mocks.updateLibraryStatus.mockResolvedValueOnce({ error: false, data: undefined });
	const reading = serie('a', { userData: { status: 'reading' } });
	const card = await render(SerieCard, { serie: reading });
	const mark = (icon: string) => card.container.querySelector(`[data-icon=${icon}]`);
	const popup = await render(SerieOngoingOptions, {
		isOpen: true,
		serie: reading,
		onRemoveSerieFromOngoingArray
	});
	await popup.getByRole('button', { name: /remove.title|Rimuovi/ }).click();
	// Chooses the same option twice: the first request fails, the second one succeeds.
	for (const [done, icon] of [
		[0, 'play_arrow'],
		[1, 'pause']
	] as const) {
		await popup.getByRole('button', { name: /keep_going_button|letture in corso/ }).click();
		await expect.poll(() => mocks.updateLibraryStatus.mock.calls.length).toBe(done + 1);
		await expect.poll(() => onRemoveSerieFromOngoingArray.mock.calls.length).toBe(done);
		expect(mocks.showMissing).toHaveBeenCalledOnce();
		await expect.poll(() => mark(icon)).not.toBeNull();
	}
	await expect.element(popup.getByRole('dialog')).not.toBeInTheDocument();
});
