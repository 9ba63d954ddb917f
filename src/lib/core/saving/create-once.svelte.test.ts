import { expect, test, vi } from 'vitest';
import type { ApiResult } from '../api/request.ts';
import { offlineNavigation } from '../stores.ts';
import { createOnce } from './create-once.ts';

const NO_ANSWER: ApiResult<never> = { data: '', error: true, statusCode: 0 };
const told = <T>(data: T): ApiResult<T> => ({ data, error: false, statusCode: 200 });

/** Network without faults; each fault sets some of these values to false. */
const SOUND = { asks: true, arrives: true, answers: true, asksLater: true };
const faults = {
	'no fault': {},
	'the list can’t be loaded': { asks: false },
	'the request is lost': { arrives: false },
	'the response is lost': { answers: false },
	'the response is lost, and the list can’t be loaded afterwards': {
		answers: false,
		asksLater: false
	}
};

/**
 * Creates a list that already contains an entry with the same text, which must not be mistaken for the
 * new one.
 */
function openPlace() {
	const id = crypto.randomUUID();
	const entries = [{ _id: '0', text: 'Grazie!' }];

	async function send(words: string, network = SOUND) {
		let wasSent = false;
		const answer = await createOnce('test', id, words, {
			list: async ({ direction, lastItemId, limit }) => {
				if (!(wasSent ? network.asksLater : network.asks)) return NO_ANSWER;
				const order = direction === 'asc' ? entries : entries.toReversed();
				const start = order.findIndex(({ _id }) => _id === lastItemId) + 1;
				return told({ page: order.slice(start, start + limit!), totalItems: entries.length });
			},
			prepare: async () => words,
			save: async (text) => {
				wasSent = true;
				const entry = { _id: String(entries.length), text };
				if (network.arrives) entries.push(entry);
				return network.arrives && network.answers ? told(entry) : NO_ANSWER;
			},
			isIt: ({ text }, words) => text === words
		});
		return !answer.error;
	}
	return { send, sent: () => entries.slice(1).map(({ text }) => text) };
}

test.each<[keyof typeof faults, isSent: boolean, next: string, there: string[]]>([
	['no fault', true, 'Grazie!', ['Grazie!', 'Grazie!']],
	['the list can’t be loaded', false, 'Grazie!', ['Grazie!']],
	['the request is lost', false, 'Grazie!', ['Grazie!']],
	['the response is lost', true, 'Grazie!', ['Grazie!', 'Grazie!']],
	['the response is lost, and the list can’t be loaded afterwards', false, 'Grazie!', ['Grazie!']],
	[
		'the response is lost, and the list can’t be loaded afterwards',
		false,
		'Ciao',
		['Grazie!', 'Ciao']
	]
])(
	'%s: the first attempt returns %j, and after sending %j the new entries are %j',
	async (fault, isSent, next, there) => {
		const { send, sent } = openPlace();
		expect(await send('Grazie!', { ...SOUND, ...faults[fault] })).toBe(isSent);
		expect(await send(next)).toBe(true);
		expect(sent()).toEqual(there);
	}
);

test('determines the result when a lost connection is back', async () => {
	const { send, sent } = openPlace();
	const network = { ...SOUND, answers: false, asksLater: false };
	const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
	offlineNavigation.set(true);
	const sending = send('Grazie!', network);
	await expect.poll(sent).toEqual(['Grazie!']);
	network.asksLater = true;
	offlineNavigation.set(false);
	isOnline.mockRestore();
	expect(await sending).toBe(true);
});
