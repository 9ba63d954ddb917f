import { get } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import { createTranslations } from './i18n.ts';
import { fillPlaceholders } from './placeholders.ts';

const ANSWERS = '{{number}} {{number; 1:Risposta; default:Risposte}}';
const CHANGE = '{{updated; false:attivato; true:aggiornato}}';

test.each([
	[ANSWERS, { number: 1 }, '1 Risposta'],
	[ANSWERS, { number: 0 }, '0 Risposte'],
	[ANSWERS, undefined, ' Risposte'],
	[CHANGE, { updated: true }, 'aggiornato'],
	[CHANGE, {}, ''],
	['{{on; TRUE:acceso}}', { on: true }, 'acceso'],
	['Ciao {{ name }}', { name: '{{name}} \\: $&' }, 'Ciao {{name}} \\: $&'],
	[
		'{{n; 1:un volume di {{title}}; default:{{n}} volumi}}',
		{ n: 1, title: 'A; 2:B' },
		'un volume di A; 2:B'
	],
	['{{n; 1:alle 10\\:30; default:mai}}', { n: 1 }, 'alle 10:30'],
	['Dal {{a}} al {{b}}', { a: '8 marzo', b: '11 maggio' }, 'Dall’8 marzo all’11 maggio'],
	['Il {{a}}: del {{b}}%', { a: '18/08', b: 80 }, 'Il 18/08: dell’80%'],
	['non un \\{segnaposto\\}', {}, 'non un {segnaposto}']
])('fills the placeholders of "%s" with %o', (text, parameters, expected) => {
	expect(fillPlaceholders(text, parameters)).toBe(expected);
});

test('escapes HTML in parameters', () => {
	const filled = fillPlaceholders('<b>{{name}}</b>', { name: '<img onerror="x">' }, true);
	expect(filled).toBe('<b>&lt;img onerror=&quot;x&quot;&gt;</b>');
});

test('falls back to English and then to the key, and reloads a failed dictionary', async () => {
	vi.spyOn(console, 'warn').mockImplementation(() => {});
	vi.spyOn(console, 'error').mockImplementation(() => {});
	const common = vi
		.fn()
		.mockRejectedValueOnce(new Error('broken'))
		.mockResolvedValue({ default: { confirm: 'Conferma' } });
	const { t, loadTranslations } = createTranslations({
		it: { ctx: async () => ({ default: { login: { empty: '', list: ['uno', 'due'] } } }), common },
		en: {
			ctx: async () => ({ default: { login: { empty: 'x', only: 'English', list: 'a text' } } }),
			common: async () => ({ default: { confirm: 'Confirm' } })
		}
	});
	expect(get(t)('common.confirm')).toBe('common.confirm');
	await loadTranslations('it', '');
	const keys = [
		'ctx.login.empty',
		'ctx.login.only',
		'ctx.login.list',
		'ctx.login.list.1',
		'ctx.no'
	];
	expect(keys.map((key) => get(t)(key))).toEqual(['', 'English', 'a text', 'due', 'ctx.no']);
	expect(get(t)('common.confirm')).toBe('Confirm');

	await loadTranslations('it', '/home');
	expect(get(t)('common.confirm')).toBe('Conferma');
	await loadTranslations('it', '/library');
	expect(common).toHaveBeenCalledTimes(2);
});
