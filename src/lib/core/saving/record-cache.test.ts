import { expect, test } from 'vitest';
import { decode } from '../api/decode.ts';
import type { ApiResult } from '../api/request.ts';
import { cacheResponse } from './cached-records.ts';
import { RecordCache } from './record-cache.svelte.ts';

interface Own {
	marks: { status?: string; page?: number };
	vote: number;
}

const accepted: ApiResult = { data: undefined, error: false, statusCode: 200 };
const refused: ApiResult = { data: '', error: true, statusCode: 500 };

/** A `save` function whose response the test triggers. */
function later() {
	let end!: (answer: ApiResult) => void;
	const answer = new Promise<ApiResult>((resolve) => (end = resolve));
	return { save: () => answer, end };
}

const now = async () => {
	await new Promise((resolve) => setTimeout(resolve, 5));
	return performance.now();
};

test('applies changes optimistically and rolls back only the rejected one', async () => {
	const records = new RecordCache<Own>();
	const listed = { marks: { status: 'reading', page: 3 } };
	const [first, second] = [later(), later()];
	const pause = records.change(
		'a',
		'marks',
		(marks) => ({ ...marks, status: 'pause' }),
		first.save
	);
	const turn = records.change('a', 'marks', (marks) => ({ ...marks, page: 4 }), second.save);
	expect(records.get('a', listed).marks).toEqual({ status: 'pause', page: 4 });

	first.end(refused);
	await pause;
	expect(records.get('a', listed).marks).toEqual({ status: 'reading', page: 4 });
	second.end(accepted);
	await turn;
	expect(records.get('a', listed).marks).toEqual({ status: 'reading', page: 4 });
});

test('removes the value of a field that is null in the response', async () => {
	const records = new RecordCache<{ _id: string; text?: string }>();
	for (const answer of ['{ "_id": "a", "text": "Ciao" }', '{ "_id": "a", "text": null }']) {
		const data = decode(answer) as { _id: string };
		await cacheResponse(records, Promise.resolve({ ...accepted, error: false, data }));
	}
	expect(records.get('a', { text: 'Ciao' }).text).toBeUndefined();
});

test('ignores responses older than a change', async () => {
	const records = new RecordCache<Own>();
	const before = await now();
	await records.change(
		'a',
		'marks',
		(marks) => ({ ...marks, page: 9 }),
		async () => accepted
	);
	records.store('a', { marks: { page: 7, status: 'reading' } }, before);
	records.store('a', { vote: 8 }, await now());
	expect(records.get('a')).toEqual({ marks: { page: 9, status: 'reading' }, vote: 8 });

	const after = await now();
	records.store('a', { marks: { page: 12 } }, after);
	records.store('a', { marks: { page: 11 } }, before);
	expect(records.get('a').marks).toEqual({ page: 12 });
});
