import { expect, test, vi } from 'vitest';
import { getTags } from '#lib/core/api/catalogue.ts';
import { columnsOf, withTagPictures } from './tag-columns.ts';

vi.mock('#lib/core/api/catalogue.ts', () => ({ getTags: vi.fn() }));

test('splits genres into columns of two and adds missing pictures from the catalogue', async () => {
	const names = ['Azione', 'Horror', 'Sport', 'Giallo', 'Fantasy'];
	const genres = names.map((name) => ({ name, image: name === 'Horror' ? 'own.webp' : '' }));
	const data = ['Azione', 'Horror'].map((name) => ({ _id: name, name, image: 'tag.webp' }));
	vi.mocked(getTags).mockResolvedValue({ data, error: false, writeError: false } as never);

	const row = await withTagPictures({ kind: 'carouselEntity', categories: [], genres });
	expect(columnsOf(row.genres!).map((column) => column.map(({ image }) => image))).toEqual([
		['tag.webp', 'own.webp'],
		['', ''],
		['']
	]);
});
