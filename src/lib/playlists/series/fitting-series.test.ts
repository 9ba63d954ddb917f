/*
 * Runs `fittingSeries` on three fixed series and compares the names that remain, in their order,
 * with a table of filter combinations.
 */
import { expect, test } from 'vitest';
import type { Serie } from '#lib/core/records.ts';
import { fittingSeries } from './fitting-series.ts';

const serie = (it: string, jp: string, category: string, genres: string[]) =>
	({ pathName: it, title: { it, jp }, category, genres }) as Serie;

/**
 * "Umi" and "UMIBE" differ in case and occur only in the `jp` titles, so a search for "umi" finds
 * nothing in `it` alone, but two series once `jp` is searched too.
 */
const SERIES = [
	serie('Mare mosso', 'Umi', 'Manga', ['Azione', 'Commedia']),
	serie('Il faro', 'UMIBE', 'Comics', ['Azione']),
	serie('Maremoto', 'Nami', 'Manga', ['Horror'])
];

test.each<[string, string[], string[], ('it' | 'jp')[], string[]]>([
	['', [], [], ['it'], ['Mare mosso', 'Il faro', 'Maremoto']],
	['MARE', [], [], ['it'], ['Mare mosso', 'Maremoto']],
	['umi', [], [], ['it'], []],
	['umi', [], [], ['it', 'jp'], ['Mare mosso', 'Il faro']],
	['', ['Manga', 'Comics'], ['Horror', 'Commedia'], ['it'], ['Mare mosso', 'Maremoto']],
	['mosso', ['Manga'], [], ['it'], ['Mare mosso']]
])(
	'series matching "%s" in the categories %j with the genres %j',
	(text, categories, genres, languages, found) => {
		const fitting = fittingSeries(SERIES, text, { categories, genres }, languages);
		expect(fitting.map(({ pathName }) => pathName)).toEqual(found);
	}
);
