import type { Component } from 'svelte';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-svelte';

import '../../../app.css';
import { loadTranslations } from '#lib/core/i18n/i18n.ts';
import { provideEntry } from '#lib/kit/popups/entry.ts';
import { Reader, setReader } from '../reader.svelte.ts';
import type { ReaderData } from '../types.ts';
import SettingsPopup from './SettingsPopup.svelte';

vi.mock('$app/navigation', () => ({ onNavigate: () => {} }));

test('tapping a tile changes the setting that it shows', async () => {
	await loadTranslations('it', '');
	const serie = { info: { loadMode: 'chapter' }, reading: { page: 1 }, chapter: { pages: [] } };
	const reader = new Reader({ serie } as unknown as ReaderData, async () => {});
	const popup: Component = (...args) => {
		setReader(reader);
		provideEntry({ leave: async () => {}, back: () => {} });
		return SettingsPopup(...args);
	};
	await render(popup);
	for (const [tile, settings] of [
		['Da destra a sinistra', { toLeft: true }],
		['Da sinistra a destra', { toLeft: false }],
		['Verticale', { verticalScroll: true }],
		['Doppia', { doublePage: true, verticalScroll: false }],
		['Singola', { doublePage: false, verticalScroll: true }],
		['Bianco', { bgColor: 'white' }]
	] as const) {
		await page.getByText(tile).click();
		expect(reader.settings).toMatchObject(settings);
		await expect.element(page.getByRole('radio', { name: tile })).toBeChecked();
	}
});
