/**
 * Chapter downloads for offline reading. A single queue runs in the background and continues after a
 * restart and when the network is back.
 *
 * Components read a chapter's state in a template or `$derived`:
 *
 * const download = $derived(chapterDownload(pathName, { volume, chapter }));
 * download.state, download.progress
 *
 * `<ChapterDownloadButton serie volume chapter>` displays the state and starts, cancels or retries the
 * download. For several chapters, use `downloadChapters(serie, places)`, `cancelDownloads` and
 * `deleteDownloads`. Callers must check whether the user may read a chapter.
 *
 * `downloadedSeries()` lists all downloads with their size.
 */
export { downloadedSerie, downloadedSeries, downloadsSize } from './device-series.svelte.ts';
export type {
	DownloadedChapter,
	DownloadedSerie,
	DownloadedVolume
} from './device-series.svelte.ts';
export {
	cancelDownloads,
	chapterDownload,
	deleteAllDownloads,
	deleteDownloads,
	downloadChapters,
	isDownloading
} from './download-queue.ts';
export type { ChapterDownload, ChapterDownloadState } from './download-queue.ts';
