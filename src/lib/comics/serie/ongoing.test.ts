import { beforeEach, expect, test, vi } from 'vitest';
import { getOngoingLibrary } from '#lib/core/api/app.ts';
import { emit } from '#lib/core/saving/events.ts';
import type { LibraryUserData } from '#lib/core/records.ts';
import { ongoing } from './ongoing.ts';

vi.mock('#lib/core/api/app.ts');

const entry = (pathName: string, page = 1) => ({
	pathName,
	userData: { status: 'reading', lastRead: { volume: 1, chapter: 1, page } } as LibraryUserData
});
const answer = (...page: object[]) =>
	vi.mocked(getOngoingLibrary).mockResolvedValueOnce({
		data: { page, totalItems: page.length },
		error: false,
		statusCode: 200
	} as never);
const shown = () =>
	ongoing.items.map(({ pathName, userData }) => {
		return `${pathName} ${userData.lastRead?.page}`;
	});

beforeEach(async () => {
	answer(entry('orto'), entry('luna'));
	await ongoing.refresh();
});

const { userData: readOn } = entry('luna', 7);

test.each([
	[
		'moves a series to the top when the user continues reading it',
		{ pathName: 'luna', userData: readOn },
		['luna 7', 'orto 1']
	],
	[
		'keeps the order when a change was refused',
		{ pathName: 'luna', userData: readOn, isRollback: true },
		['orto 1', 'luna 7']
	],
	['removes a paused series', { pathName: 'orto', userData: { status: 'pause' } }, ['luna 1']],
	[
		'removes a series that was removed from the library',
		{ pathName: 'orto', userData: {} },
		['luna 1']
	],
	[
		'ignores changes to a series that is not in the list',
		{ pathName: 'nido', userData: { status: 'drop' } },
		['orto 1', 'luna 1']
	]
] as const)('%s', (_, change, expected) => {
	emit('library', change as never);
	expect(shown()).toEqual(expected);
});

test('reloads the list for a new series, and again if a response is outdated', async () => {
	const late = Promise.withResolvers<never>();
	vi.mocked(getOngoingLibrary).mockReturnValueOnce(late.promise);
	const old = ongoing.refresh();
	answer(entry('nido'), entry('orto'), entry('luna'));
	emit('library', { pathName: 'nido' });
	late.resolve({ data: { page: [], totalItems: 0 }, error: false, statusCode: 200 } as never);
	await old;
	await vi.waitFor(() => expect(shown()).toEqual(['nido 1', 'orto 1', 'luna 1']));
});

test('loads more series when all visible ones were removed', async () => {
	const data = { page: [entry('orto')], totalItems: 2 };
	vi.mocked(getOngoingLibrary).mockResolvedValueOnce({ data, error: false } as never);
	await ongoing.refresh();
	answer(entry('nido'));
	emit('library', { pathName: 'orto', userData: { status: 'pause' } });
	await vi.waitFor(() => expect(shown()).toEqual(['nido 1']));
});
