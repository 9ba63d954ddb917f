import dayjs from 'dayjs';
import 'dayjs/locale/it';
import utcPlugin from 'dayjs/plugin/utc';
import { prefersReducedMotion } from 'svelte/motion';
import { clipboard } from '../platform/share.ts';
import { comparable } from './comparable.ts';

dayjs.extend(utcPlugin);
dayjs.locale('it');

export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Rejects if `work` takes longer than `limit` ms. The work itself isn't cancelled. */
export function within<T>(limit: number, work: Promise<T>): Promise<T> {
	return new Promise((resolve, reject) => {
		const timer = setTimeout(() => reject(new Error(`No answer within ${limit} ms.`)), limit);
		void work.then(resolve, reject).finally(() => clearTimeout(timer));
	});
}

/**
 * Whether a timestamp is less than `lifetime` ms old. Timestamps in the future don't count as fresh,
 * because the clock was wrong.
 */
export function isFresh(timestamp: number, lifetime: number): boolean {
	const age = Date.now() - timestamp;
	return age >= 0 && age < lifetime;
}

/** Returns undefined for invalid URLs. */
export function parseUrl(address: string, base?: string): URL | undefined {
	try {
		return new URL(address, base);
	} catch {
		return undefined;
	}
}

const EMAIL_ADDRESS = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/;
export const isEmailAddress = (text: string) => EMAIL_ADDRESS.test(text);

/** Calls `fn` with the latest arguments after `delay` ms without further calls. */
export function debounce<Args extends unknown[]>(fn: (...args: Args) => void, delay = 300) {
	let timer: ReturnType<typeof setTimeout> | undefined;
	return (...args: Args) => {
		clearTimeout(timer);
		timer = setTimeout(() => fn(...args), delay);
	};
}

/** Creates the formatter on first use, because `Intl.NumberFormat` is slow on older phones. */
function numberFormat(options: Intl.NumberFormatOptions): (n: number) => string {
	let format: Intl.NumberFormat | undefined;
	return (n) => (format ??= new Intl.NumberFormat('en', options)).format(n);
}
/** Truncates instead of rounding up, so that 1999 becomes 1.99K. */
const compact = numberFormat({
	notation: 'compact',
	maximumSignificantDigits: 3,
	roundingMode: 'trunc'
});
const bytes = numberFormat({
	notation: 'compact',
	style: 'unit',
	unit: 'byte',
	unitDisplay: 'narrow'
});

/** 1234 becomes 1.234. Infinity, the length of a list if it is unknown, becomes empty. */
export const formatWhole = (n: number): string =>
	n === Infinity ? '' : String(n).replace(/\B(?=(\d{3})+$)/g, '.');

/** 1234 becomes 1.23K. */
export function formatCompactNumber(n: number | string): string {
	const number = Number(n);
	return Number.isInteger(number) && Math.abs(number) < 1000 ? String(number) : compact(number);
}

/** 1500 becomes 1.5KB. */
export function formatBytes(n: number | string): string {
	return bytes(typeof n === 'string' ? parseInt(n, 10) : n).replace(/BB$/, 'GB');
}

export function randomInt(min: number, max: number): number {
	return min + Math.floor(Math.random() * (max - min + 1));
}

/** The last 12 characters of an ID, as displayed to users. */
export const shortId = (id: string) => id.slice(-12);

/** Notification IDs must be integers, so this hashes the chapter's path. */
export function downloadNotificationId(
	pathName: string,
	volume: number | string,
	chapter: number | string
): number {
	let hash = 0;
	for (const char of `${pathName}#${volume}#${chapter}`) {
		hash = (Math.imul(hash, 31) + char.codePointAt(0)!) & 0x7fffffff;
	}
	return hash;
}

/** Removes duplicates. The last entry with an ID replaces the first one at its index. */
export function distinctBy<T>(items: readonly T[], idOf: (item: T) => string | number): T[] {
	return [...new Map(items.map((item) => [idOf(item), item])).values()];
}

const EMPTY = [undefined, null, '', 0, false, []];

/** Removes fields with empty values from a filter object. */
export function dropEmptyValues<T extends object>(
	object: T,
	empties: readonly unknown[] = EMPTY
): Partial<T> {
	const isEmpty = (value: unknown) =>
		empties.some(
			(empty) =>
				empty === value ||
				(Array.isArray(empty) && Array.isArray(value) && empty.length === value.length)
		);
	return Object.fromEntries(
		Object.entries(object).filter(([, value]) => !isEmpty(value))
	) as Partial<T>;
}

/** Returns false on success, true on failure. */
export async function writeClipboard({
	type = 'string',
	content = ''
}: { type?: 'string' | 'url' | 'image'; content?: string } = {}): Promise<boolean> {
	try {
		await clipboard.write({ [type]: content });
		return false;
	} catch {
		return true;
	}
}

function glideTo(top: number, element?: Element): void {
	element?.scrollTo({ top, behavior: prefersReducedMotion.current ? 'instant' : 'smooth' });
}

export const scrollToTop = (element?: Element): void => glideTo(0, element);

export const scrollToBottom = (element?: Element): void =>
	glideTo(element?.scrollHeight ?? 0, element);

/** Case- and accent-insensitive search. */
export const containsText = (text: string, typed: string) =>
	comparable(text).includes(comparable(typed.trim()));

/** Splits a text at the first match, ignoring case and accents: [before, match, after]. */
export function splitAtMatch(text: string, wanted: string): [string, string, string] {
	const start = wanted ? comparable(text).indexOf(comparable(wanted)) : -1;
	if (start < 0) return [text, '', ''];
	const end = start + wanted.length;
	return [text.slice(0, start), text.slice(start, end), text.slice(end)];
}
