import { expect, test } from 'vitest';
import type { Carousel, Serie } from '#lib/core/records.ts';
import { hasContent } from './row-content.ts';

const found = [{ pathName: 'orto' }] as Serie[];

test.each<[string, Carousel, boolean, Serie[]?]>([
	['series that were not found', { kind: 'carouselRanking', series: found }, false],
	['series that were found', { kind: 'carouselRanking' }, true, found],
	[
		'a promotional banner whose series was not found',
		{ kind: 'carouselSeries', layout: 'banner' },
		true
	],
	['an empty list of banners', { kind: 'carouselBanner', banners: [] }, false],
	[
		'genres without categories',
		{ kind: 'carouselEntity', genres: [{ name: 'a', image: '' }] },
		true
	],
	['a personal row without a keyword', { kind: 'carouselPlaceholder' }, false],
	['links to the collections, which need no record', { kind: 'carouselLink' }, true]
])('%s', (_, row, content, series = []) => expect(hasContent(row, series)).toBe(content));
