import { derived, writable, type Readable } from 'svelte/store';
import { fillPlaceholders, type Parameters } from './placeholders.ts';

export type Lookup = (key: string, parameters?: Parameters) => string;
type Dictionary = { [name: string]: string | Dictionary | (string | Dictionary)[] };
type Loader = () => Promise<{ default: Dictionary }>;
type Locale = 'it' | 'en';

const FALLBACK: Locale = 'en';

export function createTranslations(loaders: Record<Locale, Record<string, Loader>>) {
	const tables = { it: new Map<string, string>(), en: new Map<string, string>() };
	const loaded = new Set<string>();
	let last: { call: string; done: Promise<void> } | undefined;

	const find = (key: string, parameters: Parameters | undefined, escape: boolean): string => {
		if (key === '') return '';
		const text = tables.it.get(key) ?? tables.en.get(key);
		if (text === undefined) {
			if (loaded.size > 0) {
				console.warn(`No text for "${key}".`);
				void (fallback ?? readFallback());
			}
			return key;
		}
		return fillPlaceholders(text, parameters, escape);
	};

	const version = writable(0);
	/** Returns the translation of a key with its placeholders filled in. */
	const t: Readable<Lookup> = derived(version, (): Lookup => (key, parameters) => {
		return find(key, parameters, false);
	});
	/** Like `t`, for translations that contain HTML. Parameters are escaped. */
	const tHtml: Readable<Lookup> = derived(version, (): Lookup => (key, parameters) => {
		return find(key, parameters, true);
	});

	async function read(locale: Locale): Promise<void> {
		const missing = Object.entries(loaders[locale]).filter(
			([namespace]) => !loaded.has(`${locale}.${namespace}`)
		);
		await Promise.all(
			missing.map(async ([namespace, load]) => {
				try {
					flatten((await load()).default, namespace, tables[locale]);
					loaded.add(`${locale}.${namespace}`);
				} catch (error) {
					console.error(`The texts "${locale}/${namespace}" could not be read.`, error);
				}
			})
		);
	}

	let fallback: Promise<void> | undefined;
	/** Loads the fallback language on demand, since translations are rarely missing. */
	const readFallback = () => (fallback = read(FALLBACK).then(() => version.update((n) => n + 1)));

	/** Loads a translation file. Never rejects. */
	function loadTranslations(locale: Locale, path: string): Promise<void> {
		const call = `${locale} ${path}`;
		if (last?.call === call) return last.done;
		const isComplete = () =>
			Object.keys(loaders[locale]).every((namespace) => loaded.has(`${locale}.${namespace}`));
		const done = isComplete()
			? Promise.resolve()
			: read(locale).then(async () => {
					version.update((n) => n + 1);
					if (!isComplete()) await readFallback();
				});
		last = { call, done };
		return done;
	}

	void loadTranslations('it', '');
	return { t, tHtml, loadTranslations };
}

function flatten(section: Dictionary | unknown[], prefix: string, table: Map<string, string>) {
	for (const [name, value] of Object.entries(section)) {
		if (typeof value === 'string') table.set(`${prefix}.${name}`, value);
		else flatten(value as Dictionary, `${prefix}.${name}`, table);
	}
}

export const { t, tHtml, loadTranslations } = createTranslations({
	it: {
		ctx: () => import('./it/ctx.json'),
		common: () => import('./it/common.json')
	},
	en: {
		ctx: () => import('./en/ctx.json'),
		common: () => import('./en/common.json')
	}
});
