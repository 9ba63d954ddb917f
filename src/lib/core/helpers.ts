import dayjs from 'dayjs';
import 'dayjs/locale/it';
import utcPlugin from 'dayjs/plugin/utc';
import { prefersReducedMotion } from 'svelte/motion';
import { clipboard } from '../platform/share.ts';
import { comparable } from './comparable.ts';

dayjs.extend(utcPlugin);
dayjs.locale('it');

export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Gives up on what takes longer than `limit` ms: rejects then, though the work may go on. */
export function within<T>(limit: number, work: Promise<T>): Promise<T> {
	return new Promise((resolve, reject) => {
		const timer = setTimeout(() => reject(new Error(`No answer within ${limit} ms.`)), limit);
		void work.then(resolve, reject).finally(() => clearTimeout(timer));
	});
}

/** Whether something is younger than `lifetime` ms. What a wrong clock dated ahead is not. */
export function isFresh(timestamp: number, lifetime: number, now = Date.now()): boolean {
	return timestamp <= now && now - timestamp < lifetime;
}

/** An address, or nothing for what isn't one. */
export function parseUrl(address: string, base?: string): URL | undefined {
	try {
		return new URL(address, base);
	} catch {
		return undefined;
	}
}

const EMAIL_ADDRESS = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/;
export const isEmailAddress = (text: string) => EMAIL_ADDRESS.test(text);

/** Calls `fn` once no further call has come for `delay` ms, with the latest arguments. */
export function debounce<Args extends unknown[]>(fn: (...args: Args) => void, delay = 300) {
	let timer: ReturnType<typeof setTimeout> | undefined;
	return (...args: Args) => {
		clearTimeout(timer);
		timer = setTimeout(() => fn(...args), delay);
	};
}

/** Made when first used: on a slow phone each takes as long as drawing a page. */
function numberFormat(options: Intl.NumberFormatOptions): (n: number) => string {
	let format: Intl.NumberFormat | undefined;
	return (n) => (format ??= new Intl.NumberFormat('en', options)).format(n);
}
/** Never more than there is. */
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

/** 1234 gives 1.234. */
export const formatWhole = (n: number): string => String(n).replace(/\B(?=(\d{3})+$)/g, '.');

/** 1234 gives 1.23K. */
export function formatCompactNumber(n: number | string): string {
	const number = Number(n);
	return Number.isInteger(number) && Math.abs(number) < 1000 ? String(number) : compact(number);
}

/** 1500 gives 1.5KB. */
export function formatBytes(n: number | string): string {
	return bytes(typeof n === 'string' ? parseInt(n, 10) : n).replace(/BB$/, 'GB');
}

export function randomInt(min: number, max: number): number {
	return min + Math.floor(Math.random() * (max - min + 1));
}

/** How long identifiers are shown. */
export const shortId = (id: string) => id.slice(-12);

/** A number for a chapter's download notification, the same at every call. */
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

/** Keeps the last entry of each id, at the first one's place. */
export function distinctBy<T>(items: readonly T[], idOf: (item: T) => string | number): T[] {
	return [...new Map(items.map((item) => [idOf(item), item])).values()];
}

const EMPTY = [undefined, null, '', 0, false, []];

/** A filter record without the entries that filter nothing. */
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

/** False on success. */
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

/** Whether a text has what was typed in it, whatever its case and accents. */
export const holdsText = (text: string, typed: string) =>
	comparable(text).includes(comparable(typed.trim()));

/** The text before, in and after the first place where the wanted one stands, also written otherwise. */
export function splitAtMatch(text: string, wanted: string): [string, string, string] {
	const start = wanted ? comparable(text).indexOf(comparable(wanted)) : -1;
	if (start < 0) return [text, '', ''];
	const end = start + wanted.length;
	return [text.slice(0, start), text.slice(start, end), text.slice(end)];
}
