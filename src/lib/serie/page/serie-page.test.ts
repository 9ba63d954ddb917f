import { expect, test } from 'vitest';
import type { LibraryUserData, Serie, Volume } from '#lib/core/records.ts';
import { formatFill } from './overview/format-fill.ts';
import { serieOptions } from './serie-options.ts';
import { communityTarget } from './serie-talk.ts';

const volumes = [{ number: 1 }] as Volume[];

test.each<[string, Partial<Serie>, LibraryUserData, string]>([
	['not in the library', { volumes }, {}, 'advice gallery playlist share'],
	['read by chapters', { volumes, loadMode: 'chapter' }, {}, 'advice playlist share'],
	['not published', { volumes: [] }, {}, 'advice playlist share'],
	['in the library', { volumes }, { format: ['paper'] }, 'advice gallery playlist share remove'],
	[
		'partly purchased',
		{ volumes },
		{ format: ['digital'], purchased: [{ volume: 1 }] },
		'download advice gallery playlist share remove'
	]
])('menu of a series that is %s', (_, serie, userData, options) => {
	expect(serieOptions({ loadMode: 'volume', digital: true, ...serie }, userData).join(' ')).toBe(
		options
	);
});

test.each([
	['', undefined],
	['deeplink=true', undefined],
	['communityTab=reviews', { tab: 'reviews' }],
	['communityTab=nonsense', { tab: 'board' }],
	[
		'communityTab=board&threadId=t&goToAnswers=true&reviewId=r',
		{ tab: 'board', threadId: 't', goToAnswers: true }
	],
	[
		'threadId=t&discussionKind=volume&subthreadId=s',
		{ tab: 'comments', threadId: 't', subthreadId: 's' }
	],
	['threadId=t&discussionKind=series', { tab: 'board', threadId: 't' }],
	['reviewId=r&entityType=Review', { tab: 'reviews', reviewId: 'r', entityType: 'Review' }]
])('parses the community link "?%s"', (query, talk) => {
	const found = communityTarget(new URLSearchParams(query));
	if (talk) expect(found).toMatchObject(talk);
	else expect(found).toBeUndefined();
});

test.each([
	[0, 24, 0],
	[5, undefined, 0],
	[1, 200, 2],
	[5, 24, 20.8],
	[30, 24, 100]
])('%i of %i fills the bar to %d percent', (from, to, percent) => {
	expect(formatFill(from, to)).toBe(percent);
});
