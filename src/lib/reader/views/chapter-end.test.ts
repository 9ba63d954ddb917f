import { expect, test } from 'vitest';
import type { Reader } from '../reader.svelte.ts';
import { chapterEnd } from './chapter-end.ts';

const nextChapter = { number: 2, pages: 8 } as Reader['nextChapter'];
const place = { hasProgress: true, isPreview: false, nextChapter };

test.each([
	['a chapter leads to the next one', {}, undefined, true],
	['a preview ends with an offer', { isPreview: true }, 'previewEndReached', false],
	[
		'the last chapter has an end of its own',
		{ nextChapter: undefined },
		'chapterEndReached',
		false
	],
	['who is new to the series may add it first', { hasProgress: false }, 'chapterEndGateOpen', true]
])('%s', (_, change, panel, leadsOn) => {
	expect(chapterEnd({ ...place, ...change })).toEqual({ panel, leadsOn });
});
