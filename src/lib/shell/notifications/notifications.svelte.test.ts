/*
 * Renders the notification card and the downloads tab in a browser and checks what the user sees.
 * The card talks to a stubbed `fetch` whose answers are queued before each click, while the
 * downloads tab is driven by writing to the shared download stores. Elements are found by their
 * Italian texts, so the translations have to be loaded first.
 */
import { get } from 'svelte/store';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import { completed, downloadNews, results, type DownloadResult } from '#lib/core/downloads.ts';
import { loadTranslations } from '#lib/core/i18n/i18n.ts';
import type { Notification } from '#lib/core/records.ts';
import NotificationCard from './NotificationCard.svelte';
import NotificationsDownloadsTab from './NotificationsDownloadsTab.svelte';

const service = vi.fn<typeof fetch>();
beforeEach(async () => {
	await loadTranslations('it', '');
	vi.stubGlobal('fetch', service);
});
afterEach(() => vi.unstubAllGlobals());

test('says thanks for a gift once, without opening the notification', async () => {
	const notification: Notification = {
		_id: 'n',
		kind: 'gift_received',
		read: false,
		title: 'anna',
		text: '',
		createdAt: new Date().toISOString(),
		data: { user: { username: 'anna' }, transaction: { _id: 't' } }
	};
	const onItemClicked = vi.fn();
	const { getByRole } = await render(NotificationCard, { notification, onItemClicked });
	const thanks = getByRole('button', { name: 'Ringrazia' });

	// A failed request must leave the button usable, so that the user can try again.
	service.mockResolvedValueOnce(new Response('{}', { status: 500 }));
	await thanks.click();
	await expect.element(thanks).toBeEnabled();
	// Status 409 means that the user has already said thanks on another device.
	service.mockResolvedValueOnce(new Response('{}', { status: 409 }));
	await thanks.click();
	// Status 409 counts as success here, so the button stays disabled.
	await expect.element(thanks).toBeDisabled();

	// Both clicks must send the same request, which shows that the failure lost no data.
	expect(service.mock.calls.map(([address, call]) => [String(address), call?.body])).toEqual(
		Array(2).fill([
			expect.stringMatching(/\/notifications\/thanks\/anna$/),
			'{"transactionId":"t"}'
		])
	);
	// The button lies within the card, so its clicks must not reach the card's own handler.
	expect(onItemClicked).not.toHaveBeenCalled();
	await getByRole('button', { name: 'anna' }).click();
	expect(onItemClicked).toHaveBeenCalledWith({ notification });
});

test('shows downloads from the queue to completion', async () => {
	const result = (status: DownloadResult['status'], progress: number): DownloadResult => ({
		status,
		progress,
		metadata: {
			serieTitle: 'Luna',
			volumeNumber: 2,
			chapterNumber: 7,
			pathName: 'luna',
			totalPages: 40
		}
	});
	const { container, getByText } = await render(NotificationsDownloadsTab);
	await expect.element(getByText('Nessun download in corso')).toBeVisible();
	expect(get(downloadNews)).toBe(false);

	results.set('luna#2#7', result('pending', 0));
	await expect.element(getByText('Luna Vol.2 Cap.7')).toBeVisible();
	// A waiting download shows its title but no percentage yet.
	expect(container.textContent).not.toContain('%');
	// With 40 pages, 37 give 92.5 %, rounded to 93 %. A count of 41 would give 102.5 % and is
	// capped at 100 %.
	for (const [stored, shown] of [
		[37, '93%'],
		[41, '100%']
	] as const) {
		results.set('luna#2#7', result('running', stored));
		await expect.element(getByText(shown)).toBeVisible();
	}

	results.clear();
	const metadata = { ...result('running', 40).metadata, coverImage: '', read: false, timestamp: 1 };
	// The title exists only in Japanese, so the tab must fall back to it although Italian is
	// loaded.
	completed.set([{ downloadId: 'luna#2#7', metadata: { ...metadata, serieTitle: { jp: '月' } } }]);
	await expect.element(getByText('月')).toBeVisible();
	await expect.element(getByText('Luna Vol.2 Cap.7')).not.toBeInTheDocument();
	expect(get(downloadNews)).toBe(true);
	// The store belongs to the module and would keep its entry after the test.
	completed.set([]);
});
