import { expect, test, vi } from 'vitest';
import { showGenericError } from '#lib/core/notice.ts';
import { ReleaseCalendar } from './release-calendar.svelte.ts';

vi.mock('#lib/core/notice.ts', () => ({ showGenericError: vi.fn() }));

test('displays the last selected month, and keeps the previous one on failure', async () => {
	const asked: ((answer: Response) => void)[] = [];
	vi.stubGlobal('fetch', () => new Promise((resolve) => asked.push(resolve)));
	const calendar = new ReleaseCalendar();
	const now = calendar.month;
	asked[0]!(Response.json([]));
	await vi.waitFor(() => expect(calendar.ready).toBe(true));

	const failed = calendar.pick({ month: 'June', year: 2030 });
	asked[1]!(new Response('DOWN', { status: 500 }));
	await failed;
	expect([calendar.month, calendar.coming]).toEqual([now, undefined]);
	expect(showGenericError).toHaveBeenCalledOnce();

	const last = { month: 'August', year: 2030 };
	const picks = [calendar.pick({ month: 'July', year: 2030 }), calendar.pick(last)];
	asked[3]!(Response.json([]));
	asked[2]!(Response.json([]));
	await Promise.all(picks);
	expect(calendar.month).toBe(last);
});
