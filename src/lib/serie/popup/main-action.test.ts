import { expect, test } from 'vitest';
import type { LibraryUserData, Serie, Volume } from '#lib/core/records.ts';
import type { Access } from '#lib/comics/serie/reading-verdict.ts';
import { mainAction } from './main-action.ts';

const NOW = Date.parse('2026-03-10T12:00:00Z');
const soon = '2026-04-01T00:00:00Z';
const paid = { number: 2, pages: 20 };
const free = { number: 1, pages: 20, free: true };
const preview = { ...free, limited: true };
const at = (page: number) => ({ progress: { volume: 1, chapter: 1, page } });

const volume = (number: number, changes: Partial<Volume> = {}): Volume => ({
	_id: `v${number}`,
	number,
	coverImage: '',
	price: { price: 5 },
	purchasable: true,
	chapters: [paid],
	...changes
});
/** Returns volumes in reverse order, because the service doesn't sort them. */
const serieWith = (first: Partial<Volume>) => [volume(2), volume(1, first)];

interface Case {
	record?: Partial<Serie>;
	userData?: LibraryUserData;
	volumes?: Volume[];
	access?: Access;
	isOpen?: boolean;
}

test.each<[string, Case, string, number?]>([
	['a series read up to page 2', { userData: at(2) }, 'continue'],
	['a series of which only the first page was opened', { userData: at(1) }, 'preview', 1],
	['a free first chapter', {}, 'preview', 1],
	['a few free pages', { volumes: serieWith({ chapters: [preview, paid] }) }, 'preview', 1],
	['a free first volume', { volumes: serieWith({ chapters: [free, free] }) }, 'read', 1],
	[
		'a series with a single volume',
		{ volumes: [volume(1, { chapters: [free, paid] })] },
		'read',
		1
	],
	['a series with a purchased volume', { userData: { purchased: [{ volume: 2 }] } }, 'read', 1],
	['a series that the user can read completely', { isOpen: true }, 'read', 1],
	['a series without free pages', { volumes: serieWith({}) }, 'buy', 1],
	[
		'a volume included in the subscription',
		{ volumes: serieWith({ subscription: true }) },
		'subscribe',
		1
	],
	[
		'a subscriber',
		{ volumes: serieWith({}), access: { subscribed: true }, isOpen: true },
		'read',
		1
	],
	['an unreleased volume', { volumes: serieWith({ releaseDate: soon }) }, 'wait', 1],
	[
		'an unreleased volume that can be preordered',
		{ volumes: serieWith({ releaseDate: soon, preorder: true }) },
		'preorder',
		1
	],
	['a series without volumes', { volumes: [] }, 'soon'],
	['volumes that aren’t loaded', { volumes: undefined }, 'read'],
	['a paper-only series', { record: { digital: false, paper: true } }, 'track'],
	[
		'a paper-only series in the library',
		{ record: { digital: false, paper: true }, userData: { format: ['paper'] } },
		'manage'
	],
	['a series without any edition', { record: { digital: false } }, 'wish']
])('main action for %s', (_, given, kind, number) => {
	const { record, userData = {}, access = {}, isOpen = false } = given;
	const volumes = 'volumes' in given ? given.volumes : serieWith({ chapters: [free, paid] });
	const action = mainAction(
		{ record: { digital: true, ...record }, userData, volumes, isOpen, accessTo: () => access },
		NOW
	);
	expect(action.kind).toBe(kind);
	expect('volume' in action ? action.volume?.number : undefined).toBe(number);
});

test('starts at a later volume if the user only owns that', () => {
	const action = mainAction(
		{
			record: { digital: true },
			userData: { purchased: [{ volume: 2 }] },
			volumes: serieWith({}),
			isOpen: false,
			accessTo: ({ number }) => ({ owned: number === 2 })
		},
		NOW
	);
	expect(action).toMatchObject({ kind: 'read', volume: { number: 2 } });
});
