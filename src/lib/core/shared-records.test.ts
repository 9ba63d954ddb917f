import { expect, test } from 'vitest';
import type { ApiResult } from './api/request.ts';
import { forgetUser } from './belongings.ts';
import { SharedRecords } from './shared-records.svelte.ts';

interface Marks {
	status?: string;
	page?: number;
}

const accepted: ApiResult = { data: undefined, error: false, statusCode: 200 };
const refused: ApiResult = { data: '', error: true, statusCode: 500 };

/** Saves that end when the test says so. */
function later() {
	let end!: (answer: ApiResult) => void;
	const answer = new Promise<ApiResult>((resolve) => (end = resolve));
	return { save: () => answer, end };
}

test('a change shows at once, and only the refused one is taken back', async () => {
	const records = new SharedRecords<Marks>({});
	records.learn('a', { status: 'reading', page: 3 });
	const [first, second] = [later(), later()];
	const pause = records.change('a', (marks) => ({ ...marks, status: 'pause' }), first.save);
	const turn = records.change('a', (marks) => ({ ...marks, page: 4 }), second.save);
	expect(records.get('a')).toEqual({ status: 'pause', page: 4 });

	first.end(refused);
	await pause;
	expect(records.get('a')).toEqual({ status: 'reading', page: 4 });
	second.end(accepted);
	await turn;
	expect(records.get('a')).toEqual({ status: 'reading', page: 4 });
});

test('an answer that was asked for before a change was saved does not undo it', async () => {
	const records = new SharedRecords<Marks>({});
	const askedAt = performance.now();
	await new Promise((resolve) => setTimeout(resolve, 5));
	await records.change(
		'a',
		(marks) => ({ ...marks, page: 9 }),
		async () => accepted
	);
	records.learn('a', { page: 7, status: 'reading' }, askedAt);
	expect(records.get('a')).toEqual({ page: 9, status: 'reading' });
	await new Promise((resolve) => setTimeout(resolve, 5));
	records.learn('a', { page: 12 });
	expect(records.get('a')?.page).toBe(12);
});

test('the next user finds nothing of them', async () => {
	const records = new SharedRecords<Marks>({});
	records.learn('a', { page: 7 });
	await forgetUser();
	expect(records.get('a')).toBeUndefined();
});
