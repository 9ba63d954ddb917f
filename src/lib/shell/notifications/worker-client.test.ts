import { get } from 'svelte/store';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SURVEY_DATA_PATH } from '#lib/core/files.ts';
import type { Notification } from '#lib/core/records.ts';
import {
	logged,
	notifications,
	surveyFab,
	toastMessage,
	unreadNotifications
} from '#lib/core/stores.ts';
import { NotificationList } from './notification-list.svelte.ts';
import { startNotificationsWorker, stopNotificationsWorker } from './worker-client.ts';

const files = vi.hoisted(() => new Map<string, unknown>());
vi.mock('#lib/core/files.ts', async (original) => ({
	...(await original<object>()),
	readDataJson: async (path: string) => files.get(path),
	writeDataFile: async (path: string, value: unknown) => void files.set(path, value)
}));

vi.mock('#lib/core/notice.ts', () => ({ showGenericError: vi.fn() }));

class FakeWorker {
	static last: FakeWorker;
	requests: { notifications: Notification[]; headers: { Authorization: string } }[] = [];
	reports = 0;
	onmessage: ((event: { data: unknown }) => void) | null = null;
	terminate = vi.fn();
	constructor() {
		FakeWorker.last = this;
	}
	postMessage(request: (typeof this.requests)[number]) {
		this.requests.push(request);
	}
	async report(...newNotifications: Notification[]) {
		this.onmessage?.({ data: { newNotifications, total: 9, hasGap: this.reports++ === 0 } });
		await vi.advanceTimersByTimeAsync(0);
	}
}

const news = (_id: string, more: Partial<Notification> = {}): Notification => ({
	_id,
	kind: 'ticket',
	read: false,
	title: _id,
	text: _id,
	createdAt: '2026-06-10',
	data: {},
	...more
});
const ids = (list: Notification[]) => list.map(({ _id }) => _id).join('');
const service = vi.fn<typeof fetch>();

beforeEach(() => {
	vi.useFakeTimers({ now: new Date('2026-06-10') });
	vi.stubGlobal('Worker', FakeWorker);
	vi.stubGlobal(
		'fetch',
		service.mockImplementation(async () => new Response())
	);
	logged.set('token');
	startNotificationsWorker();
});
afterEach(() => {
	stopNotificationsWorker();
	notifications.set([]);
	service.mockReset();
	files.clear();
	vi.useRealTimers();
});

test('polls immediately and every three minutes, and can be restarted', async () => {
	const { last } = FakeWorker;
	await last.report(news('b'), news('a', { read: true }));
	await last.report(news('d'), news('b'), news('c'));
	expect(ids(get(notifications))).toBe('dbca');
	expect(get(unreadNotifications)).toBe(3);

	logged.set('renewed');
	await vi.advanceTimersByTimeAsync(180_000);
	expect(last.requests.map((request) => ids(request.notifications))).toEqual(['', 'dbca']);
	expect(last.requests[1]!.headers.Authorization).toBe('Bearer renewed');

	stopNotificationsWorker();
	expect(last.terminate).toHaveBeenCalled();
	expect(ids(get(notifications))).toBe('dbca');
	startNotificationsWorker();
	await FakeWorker.last.report(news('e'));
	expect(ids(get(notifications))).toBe('e');
});

test('announces a new challenge until it is marked as read', async () => {
	const toasts: string[] = [];
	const stop = toastMessage.subscribe(({ description }) => description && toasts.push(description));
	const challenge = (id: string, read = false) => news(id, { kind: 'achievement_unlocked', read });
	service.mockImplementationOnce(async () => new Response('{}', { status: 500 }));
	const old = { ...challenge('old'), createdAt: '2026-06-01' };
	await FakeWorker.last.report(challenge('a'), old, challenge('b', true));
	await FakeWorker.last.report(news('d'));
	await FakeWorker.last.report(news('e'));
	stop();
	expect(toasts).toEqual(['a', 'old', 'a']);
});

test('stores the newest survey and offers it while it is active', async () => {
	const survey = (startDate: string, endDate: string) =>
		news(startDate, { kind: 'survey', data: { startDate, endDate, link: startDate } });
	const kept = () => (files.get(SURVEY_DATA_PATH) as { surveyPopupData: object }).surveyPopupData;

	await FakeWorker.last.report(
		survey('2026-06-01', '2026-06-30'),
		survey('2026-04-01', '2026-05-31')
	);
	expect(kept()).toMatchObject({ link: '2026-06-01', not_interested: false });
	expect(get(surveyFab)).toBe(true);

	files.set(SURVEY_DATA_PATH, { surveyPopupData: { ...kept(), not_interested: true } });
	await FakeWorker.last.report(survey('2026-06-05', '2026-07-05'));
	expect(kept()).toMatchObject({ link: '2026-06-01' });
	expect(get(surveyFab)).toBe(false);
});

test('the list starts with new notifications, and read marks apply everywhere', async () => {
	await FakeWorker.last.report(news('b'), news('a'));
	const list = new NotificationList();
	const answer = (...page: object[]) =>
		service.mockImplementationOnce(async () => Response.json({ page, totalItems: 6 }));
	// Two pages of the service. The second one repeats notifications of the worker, one of them read on
	// another device.
	answer(news('n'), news('m'));
	await list.pages.more();
	answer(news('l'), news('b', { read: true }), news('a'), news('old'));
	await list.pages.more();
	expect(ids(list.items)).toBe('nmlbaold');

	list.markRead('m');
	list.markRead('old');
	await FakeWorker.last.report(news('c'), news('m'));
	const unread = (all: Notification[]) => ids(all.filter(({ read }) => !read));
	expect([unread(list.items), unread(get(notifications))]).toEqual(['nla', 'cn']);

	service.mockImplementationOnce(async () => new Response('{}', { status: 500 }));
	await list.markAllRead();
	expect(unread(list.items)).toBe('nla');
	await list.markAllRead();
	expect(unread(list.items) + unread(get(notifications))).toBe('');
	expect(get(unreadNotifications)).toBe(0);
});
