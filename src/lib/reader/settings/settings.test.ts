import { expect, test } from 'vitest';
import { DEFAULT_SETTINGS } from '../reader.svelte.ts';
import { narrow, openingSettings, toSaved, widen } from './saved-settings.ts';

test('restores the saved settings', () => {
	const settings = {
		...DEFAULT_SETTINGS,
		toLeft: true,
		doublePage: true,
		animationOn: false,
		bgColor: 'white' as const,
		doublePageShadowOn: true
	};
	expect(openingSettings({ category: 'Comics' }, toSaved(settings))).toEqual(settings);
});

test.each([
	['manga from right to left', { category: 'Manga' }, { toLeft: true }],
	[
		'webcomics from top to bottom',
		{ category: 'Webcomic', loadMode: 'chapter' as const },
		{ verticalScroll: true }
	],
	['other comics page by page', { category: 'Comics' }, {}]
])('default settings: %s', (_, serie, changes) => {
	expect(openingSettings(serie)).toEqual({ ...DEFAULT_SETTINGS, ...changes });
});

test('changes the page width in steps', () => {
	const widths = [false as const, 1.2, 1.4, 1.6, 1.8, 2];
	widths.forEach((width, step) => {
		expect(widen(width)).toBe(widths[step + 1] ?? 2);
		expect(narrow(width)).toBe(step > 1 ? widths[step - 1] : false);
	});
});
