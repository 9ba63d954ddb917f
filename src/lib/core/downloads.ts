/** What the rest of the app sees of the chapter downloads. Their queue writes it. */
import { derived, writable } from 'svelte/store';
import type { Title } from './records.ts';

export interface DownloadResult {
	status: 'pending' | 'running' | 'failed';
	/** Pages stored so far. */
	progress: number;
	/** When the download was queued, in ms. */
	timestamp?: number;
	metadata: {
		serieTitle: string;
		volumeNumber: number;
		chapterNumber: number;
		pathName: string;
		/** 0 until the service has told. */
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
		/** When the download was completed, in ms. */
		timestamp: number;
	};
}

/** Downloads queued, under way or failed, by their id. A change of one puts a new record in its place. */
export const results = writable(new Map<string, DownloadResult>());
/** What was downloaded since the app started, oldest first. */
export const completed = writable<CompletedDownload[]>([]);

/** In percent. */
export const progressOf = ({ progress, metadata: { totalPages } }: DownloadResult) =>
	totalPages > 0 ? Math.min(100, Math.ceil((100 * progress) / totalPages)) : 0;

/** There is something about downloads that the user may want to look at. */
export const downloadNews = derived(
	[results, completed],
	([$results, $completed]) =>
		$results.size > 0 ||
		($completed.length > 0 && !$completed.some(({ metadata }) => metadata.read))
);
