import { expect, test } from 'vitest';
import { galleryEntries } from './gallery-entries.ts';

const digital = [1, 2, 9999].map((number) => ({ number, coverImage: `d${number}` }));
const paper = [
	{
		name: 'Regular',
		volumes: [
			{ number: 1, coverImage: 'p1', gallery: [{ image: 'v1' }, { image: 'v2' }] },
			{ number: 2, coverImage: 'p2' }
		]
	},
	{ name: 'Deluxe', volumes: [] }
];
const titles = (...parts: Parameters<typeof galleryEntries>) =>
	galleryEntries(...parts).map(({ title }) => title);

test('shows the paper editions, or the digital one without any', () => {
	expect(titles(digital, paper, false)).toEqual(['Regular', 'Deluxe']);
	expect(titles(digital, [], true)).toEqual(['Edizione digitale']);
	expect(titles(digital.slice(0, 1), [], true)).toEqual(['Edizione digitale']);
	expect(titles(digital.slice(2), [], true)).toEqual([]);
	expect(galleryEntries(digital, [], true)[0]).toMatchObject({
		cover: 'd2',
		images: [{ number: 1 }, { number: 2 }]
	});
	expect(galleryEntries(digital, paper, false)[0]?.images).toEqual([
		{ number: 1, image: 'p1', variants: ['v1', 'v2'] },
		{ number: 2, image: 'p2', variants: [] }
	]);
});
