/** State of chapter downloads, which the download queue updates and all features can read. */
import { SvelteMap } from 'svelte/reactivity';
import { derived, toStore, writable } from 'svelte/store';
import type { Title } from './records.ts';

export interface DownloadResult {
	status: 'pending' | 'running' | 'failed';
	/** Number of downloaded pages. */
	progress: number;
	/** Time when the download was queued, in ms. */
	timestamp?: number;
	metadata: {
		serieTitle: string;
		volumeNumber: number;
		chapterNumber: number;
		pathName: string;
		/** 0 until the page count has been loaded. */
		totalPages: number;
	};
}

export interface CompletedDownload {
	downloadId: string;
	metadata: {
		pathName: string;
		serieTitle: Partial<Title>;
		volumeNumber: number;
		coverImage: string;
		chapterNumber: number;
		read: boolean;
		/** Time of completion, in ms. */
		timestamp: number;
	};
}

/** Queued, running and failed downloads by ID. Records are replaced, not mutated. */
export const results = new SvelteMap<string, DownloadResult>();
/** Downloads completed since the app started, oldest first. */
export const completed = writable<CompletedDownload[]>([]);

/** Download progress in percent. */
export const progressOf = ({ progress, metadata: { totalPages } }: DownloadResult) =>
	totalPages > 0 ? Math.min(100, Math.ceil((100 * progress) / totalPages)) : 0;

/** Whether there are new downloads that the menu should highlight. */
export const downloadNews = derived(
	[toStore(() => results.size), completed],
	([queued, $completed]) =>
		queued > 0 || ($completed.length > 0 && !$completed.some(({ metadata }) => metadata.read))
);
