/**
 * Checks the app's texts: missing keys, keys or parameters that differ between the languages, broken
 * placeholders and markup that isn't allowed.
 */
import { globSync, readFileSync } from 'node:fs';

type Dictionary = { [name: string]: string | Dictionary };

const KEY = /^(ctx|common)\.[\w.-]*$/;
const LOOKUP = /(?:\$t(?:Html)?|get\(t(?:Html)?\)|(?<![\w.$])t(?:Html)?)\(\s*$/;
const PLACEHOLDER = /\{\{\s*(\w+)\s*(?:;[^{};:]+:[^{};]*)*\}\}/;
const TAG = /<(\/?)(b|strong|br)>/g;
const SCREENFUL = 40;

const texts = { it: read('it'), en: read('en') };
const keys = [...texts.it.keys()];
const faults: string[] = [];

for (const file of globSync('src/**/*.{svelte,ts}').sort()) {
	if (file.endsWith('.test.ts')) continue;
	const source = readFileSync(file, 'utf8');
	for (const { index, key, parts } of literals(source)) {
		const direct = LOOKUP.test(source.slice(0, index));
		if (isKnown(key, parts, direct)) continue;
		const line = source.slice(0, index).split('\n').length;
		faults.push(`No Italian text: ${key}  (${file}:${line})`);
	}
}

for (const key of new Set([...keys, ...texts.en.keys()])) {
	const it = texts.it.get(key);
	const en = texts.en.get(key);
	if (it === undefined) faults.push(`Only in English: ${key}`);
	else if (en === undefined) faults.push(`Only in Italian: ${key}`);
	else if (parametersOf(it) !== parametersOf(en)) {
		faults.push(`Other parameters in English: ${key}  (${parametersOf(it)} | ${parametersOf(en)})`);
	}
	for (const [language, text] of Object.entries({ it, en })) {
		if (/[{}]/.test(withoutPlaceholders(text ?? ''))) {
			faults.push(`Broken placeholder: ${language} ${key}`);
		}
		if (!hasSoundMarkup(text ?? '')) faults.push(`Markup not allowed: ${language} ${key}`);
	}
}

for (const fault of faults.slice(0, SCREENFUL)) console.log(fault);
if (faults.length > SCREENFUL) console.log(`… and ${faults.length - SCREENFUL} more`);
console.log(`${keys.length} texts, ${faults.length} faults.`);
if (faults.length > 0) process.exitCode = 1;

function read(language: string): Map<string, string> {
	const table = new Map<string, string>();
	const flatten = (section: Dictionary, prefix: string) => {
		for (const [name, value] of Object.entries(section)) {
			if (typeof value === 'string') table.set(`${prefix}.${name}`, value);
			else flatten(value, `${prefix}.${name}`);
		}
	};
	for (const namespace of ['ctx', 'common']) {
		const path = `src/lib/core/i18n/${language}/${namespace}.json`;
		flatten(JSON.parse(readFileSync(path, 'utf8')), namespace);
	}
	return table;
}

/** Finds the string literals in a source file that are keys of translated texts. */
function* literals(source: string): Generator<{ index: number; key: string; parts: string[] }> {
	for (const { index, 2: key } of source.matchAll(/(['"])([\w-]+\.[\w.-]*)\1/g)) {
		if (KEY.test(key!) || LOOKUP.test(source.slice(0, index)))
			yield { index, key: key!, parts: [] };
	}
	for (const { index } of source.matchAll(/`(?=(?:ctx|common)\.)/g)) {
		const { key, parts } = template(source, index + 1);
		yield { index, key, parts };
	}
}

/** Fixed parts of the template literal that begins at `start`, without its `${…}` expressions. */
function template(source: string, start: number): { key: string; parts: string[] } {
	const parts = [''];
	let depth = 0;
	for (let at = start; at < source.length; at++) {
		const char = source[at]!;
		if (depth === 0 && char === '`') break;
		if (depth === 0 && source.startsWith('${', at)) {
			parts.push('');
			depth = 1;
			at++;
		} else if (depth === 0) parts[parts.length - 1] += char;
		else if (char === '{') depth++;
		else if (char === '}') depth--;
	}
	return { key: parts.join('${…}'), parts };
}

function isKnown(key: string, parts: string[], direct: boolean): boolean {
	if (texts.it.has(key)) return true;
	if (parts.length > 1) {
		const pattern = new RegExp(`^${parts.map((part) => RegExp.escape(part)).join('.*')}$`);
		return keys.some((known) => pattern.test(known));
	}
	// Prefix of a key that the code completes at runtime, such as "ctx.route.".
	if (/[._]$/.test(key)) return keys.some((known) => known.startsWith(key));
	return !direct && keys.some((known) => known.startsWith(`${key}.`));
}

function withoutPlaceholders(text: string, found = new Set<string>()): string {
	let rest = text.replace(/\\[:;{}]/g, '');
	for (let match = PLACEHOLDER.exec(rest); match; match = PLACEHOLDER.exec(rest)) {
		found.add(match[1]!);
		rest = rest.replace(match[0], '');
	}
	return rest;
}

function parametersOf(text: string): string {
	const found = new Set<string>();
	withoutPlaceholders(text, found);
	return [...found].sort().join(', ');
}

function hasSoundMarkup(text: string): boolean {
	const plain = withoutPlaceholders(text);
	const open: string[] = [];
	for (const [, closing, name] of plain.matchAll(TAG)) {
		if (name === 'br') continue;
		if (!closing) open.push(name!);
		else if (open.pop() !== name) return false;
	}
	return open.length === 0 && !/<[a-z/!]/i.test(plain.replace(TAG, ''));
}
