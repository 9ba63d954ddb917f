import { expect, test } from 'vitest';
import type { LibraryUserData } from '#lib/core/records.ts';
import type { ShelfFormat } from './library-filters.ts';
import { percentOf, sharesOf } from './shelf-facts.ts';

const serie = { digital: true, digitalChapters: 20, digitalVolumes: 4, paperVolumes: 5 };
const at = (volume: number, chapter: number, page: number) => ({ volume, chapter, page });
const editions = [2, 3].map((length, index) => ({
	name: `Edizione ${index}`,
	volumes: Array.from({ length }, (_, number) => ({ number }))
}));

test.each<[string, LibraryUserData, ShelfFormat, string, number]>([
	['partly read', { progress: at(2, 5, 7) }, 'all', '5/20 2/4', 25],
	['not started', { progress: at(1, 1, 0) }, 'all', '0/20 0/4', 0],
	['without a reading position', {}, 'all', '0/20 0/4', 0],
	['read to the end', { status: 'completed', progress: at(3, 14, 1) }, 'all', '20/20 4/4', 100],
	['with a position beyond its last volume', { progress: at(9, 90, 1) }, 'all', '20/20 4/4', 100],
	['in paper format', { format: ['paper'], paperEditions: editions }, 'all', '3/5', 60],
	[
		'in both formats, in the paper list',
		{ format: ['digital', 'paper'], paperEditions: editions },
		'paper',
		'3/5',
		60
	],
	[
		'in both formats, in the list of all formats',
		{ format: ['digital', 'paper'] },
		'all',
		'0/20 0/4',
		0
	]
])('calculates the progress of a series %s', (_, data, list, figures, percent) => {
	const shares = sharesOf(serie, data, list);
	const { chapters, volumes, papers } = shares;
	const shown = [chapters, volumes, papers].flatMap((one) => one ?? []);
	expect(shown.map(({ done, total }) => `${done}/${total}`).join(' ')).toBe(figures);
	expect(percentOf(shares)).toBe(percent);
});
