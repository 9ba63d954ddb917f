/**
 * Chapters kept on the device, to be read without a network. One queue brings them, whatever page is
 * open; it goes on after a restart and when the network returns.
 *
 * Whoever shows a chapter asks here, in a template or a `$derived`, and stays up to date:
 *
 *     const download = $derived(chapterDownload(pathName, { volume, chapter }));
 *     download.state, download.progress
 *
 * `<ChapterDownloadButton serie volume chapter>` shows that and starts, stops and repeats the download.
 * Whoever wants many chapters at once calls `downloadChapters(serie, places)`, also to try again what has
 * failed, `cancelDownloads`, and `deleteDownloads`. Whether the user may read a chapter is for the caller
 * to know.
 *
 * `downloadedSeries()` lists what is on the device, with its usage.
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
