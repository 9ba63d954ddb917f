import { expect, test } from 'vitest';
import { columnsOf } from './tag-columns.ts';

test('columns of two; the catalogue lends its pictures to those without', () => {
	const names = ['Azione', 'Horror', 'Sport', 'Giallo', 'Fantasy'];
	const entries = names.map((name) => ({ name, image: name === 'Horror' ? 'own.webp' : '' }));
	const tags = ['Azione', 'Horror'].map((name) => ({ _id: name, name, image: 'tag.webp' }));
	const columns = columnsOf(entries, tags);
	expect(columns.map((column) => column.map(({ image }) => image))).toEqual([
		['tag.webp', 'own.webp'],
		['', ''],
		['']
	]);
});
