/** What downloads have left on the device. */
import { toSerie, type RawSerie } from '#lib/core/api/shapes.ts';
import { DOWNLOADED_SERIES_PATH, listLibraryDir, readLibraryJson } from '#lib/core/files.ts';
import type { Position, ReadableChapter, Serie } from '#lib/core/records.ts';
import type { PageSource } from '../reader.svelte.ts';

type ChapterFile = Omit<ReadableChapter, 'pages'> & { pagesLink?: string[] };

export async function readDeviceSerie(pathName: string): Promise<Serie | undefined> {
	const raw = await readLibraryJson<RawSerie>(
		`${DOWNLOADED_SERIES_PATH}/${pathName}/serieData.json`
	);
	return raw && toSerie(raw);
}

/** Nothing while pages are missing: a running download already has its folder. */
export async function readDeviceChapter(
	pathName: string,
	{ volume, chapter }: Pick<Position, 'volume' | 'chapter'>
): Promise<(Omit<ReadableChapter, 'pages'> & { pages: PageSource[] }) | undefined> {
	const folder = `${DOWNLOADED_SERIES_PATH}/${pathName}/${volume}/${chapter}`;
	const listing = await listLibraryDir(folder);
	if (listing.error) return undefined;
	const file = await readLibraryJson<ChapterFile>(`${folder}/chapterData.json`);
	const pages = listing.result.files
		.filter(({ name }) => /^\d+$/.test(name))
		.sort((a, b) => Number(a.name) - Number(b.name))
		.map(({ name }) => ({ name }));
	if (!file || pages.length === 0 || pages.length !== file.pagesLink?.length) return undefined;
	const { pagesLink: _, ...chapterData } = file;
	return { ...chapterData, pages };
}
