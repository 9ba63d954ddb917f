import { expect, test } from 'vitest';
import type { Carousel, Serie } from '#lib/core/records.ts';
import { hasContent } from './row-content.ts';

const found = [{ pathName: 'orto' }] as Serie[];

test.each<[string, Carousel, boolean, Serie[]?]>([
	['series that nobody knows', { kind: 'carouselRanking', series: found }, false],
	['series that were found', { kind: 'carouselRanking' }, true, found],
	['a promotion whose series is unknown', { kind: 'carouselSeries', layout: 'banner' }, true],
	['no banner', { kind: 'carouselBanner', banners: [] }, false],
	[
		'genres without categories',
		{ kind: 'carouselEntity', genres: [{ name: 'a', image: '' }] },
		true
	],
	['a list of the user that has no name', { kind: 'carouselPlaceholder' }, false],
	['the collections, which need no record', { kind: 'carouselLink' }, true]
])('%s', (_, row, content, series = []) => expect(hasContent(row, series)).toBe(content));
