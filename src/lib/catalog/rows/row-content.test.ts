import { expect, test } from 'vitest';
import type { Carousel, Serie } from '#lib/core/records.ts';
import { hasContent } from './row-content.ts';

const found = [{ pathName: 'orto' }] as Serie[];

test.each<[string, Carousel, boolean, Serie[]?]>([
	[
		'a row is empty if its series were not found',
		{ kind: 'carouselRanking', series: found },
		false
	],
	['a row has content if its series were found', { kind: 'carouselRanking' }, true, found],
	[
		'a promotional banner has content even if its series was not found',
		{ kind: 'carouselSeries', layout: 'banner' },
		true
	],
	['a banner row without banners is empty', { kind: 'carouselBanner', banners: [] }, false],
	[
		'a row of genres has content without categories',
		{ kind: 'carouselEntity', genres: [{ name: 'a', image: '' }] },
		true
	],
	['a personal row without a keyword is empty', { kind: 'carouselPlaceholder' }, false],
	['a row of links to the collections always has content', { kind: 'carouselLink' }, true]
])('%s', (_, row, content, series = []) => expect(hasContent(row, series)).toBe(content));
