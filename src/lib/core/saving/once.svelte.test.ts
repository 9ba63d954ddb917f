/*
 * Runs `once` twice in a row for the same place, against an in-memory list that stands in for the
 * service. The first try meets a network fault and the second meets none. Each case checks whether
 * both count as sent and which entries exist afterwards, so a lost answer must not create a
 * duplicate.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '../api/request.ts';
import { once } from './once.ts';

const NO_ANSWER: ApiResult<never> = { data: '', error: true, statusCode: 0 };
const told = <T>(data: T): ApiResult<T> => ({ data, error: false, statusCode: 200 });

/** What the network does to a try. */
const faults = {
	none: {},
	'nothing can be asked': { asks: false },
	'it doesn’t arrive': { arrives: false },
	'its answer is lost': { answers: false },
	'its answer is lost, and nothing can be asked any more': { answers: false, asksLater: false }
};

test.each<[keyof typeof faults, isSent: boolean, next: string, there: string[]]>([
	['none', true, 'Grazie!', ['Grazie!', 'Grazie!']],
	['nothing can be asked', false, 'Grazie!', ['Grazie!']],
	['it doesn’t arrive', false, 'Grazie!', ['Grazie!']],
	['its answer is lost', true, 'Grazie!', ['Grazie!', 'Grazie!']],
	['its answer is lost, and nothing can be asked any more', false, 'Grazie!', ['Grazie!']],
	['its answer is lost, and nothing can be asked any more', false, 'Ciao', ['Grazie!', 'Ciao']]
])('%s: it counts as sent (%j), and after %j there are %j', async (fault, isSent, next, there) => {
	// A new place for each case, so that no try kept by an earlier case is found.
	const id = crypto.randomUUID();
	// The same words of before are none of its business.
	const entries = [{ _id: '0', text: 'Grazie!' }];

	async function send(words: string, network: Partial<Record<string, boolean>> = {}) {
		// `asksLater` follows `asks` unless a fault sets it, and applies once `save` has been
		// called.
		const { asks = true, arrives = true, answers = true, asksLater = asks } = network;
		let wasSent = false;
		const answer = await once('test', id, words, {
			list: async ({ direction, lastItemId, limit }) => {
				if (!(wasSent ? asksLater : asks)) return NO_ANSWER;
				const order = direction === 'asc' ? entries : entries.toReversed();
				// Without a known `lastItemId`, `findIndex` gives -1 and the page starts at 0.
				// After '0' it starts at 1, which leaves out the older entry.
				const start = order.findIndex(({ _id }) => _id === lastItemId) + 1;
				return told({ page: order.slice(start, start + limit!), totalItems: entries.length });
			},
			prepare: async () => words,
			save: async (text) => {
				wasSent = true;
				const entry = { _id: String(entries.length), text };
				if (arrives) entries.push(entry);
				return arrives && answers ? told(entry) : NO_ANSWER;
			},
			isIt: ({ text }, words) => text === words
		});
		return !answer.error;
	}

	expect(await send('Grazie!', faults[fault])).toBe(isSent);
	expect(await send(next)).toBe(true);
	expect(entries.slice(1).map(({ text }) => text)).toEqual(there);
});
