import { expect, test } from 'vitest';
import type { Reader } from '../reader.svelte.ts';
import { chapterEnd } from './chapter-end.ts';

const nextChapter = { number: 2, pages: 8 } as Reader['nextChapter'];
const place = { hasProgress: true, isPreview: false, nextChapter };

test.each([
	['a chapter ends with a link to the next chapter', {}, undefined, true],
	[
		'a preview ends with an offer to buy the volume',
		{ isPreview: true },
		'previewEndReached',
		false
	],
	[
		'the last chapter ends with the panel for the end of the series',
		{ nextChapter: undefined },
		'chapterEndReached',
		false
	],
	[
		'a chapter of a series outside the library ends with an offer to add the series',
		{ hasProgress: false },
		'chapterEndGateOpen',
		true
	]
])('%s', (_, change, panel, leadsOn) => {
	expect(chapterEnd({ ...place, ...change })).toEqual({ panel, leadsOn });
});
