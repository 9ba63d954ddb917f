import { containsText } from '#lib/core/helpers.ts';
import type { Serie, Sort } from '#lib/core/records.ts';
import { titleOf } from '#lib/core/series.ts';

export interface DownloadedSeriesFilters {
	sort: Sort;
	/** Part of a publisher's name. */
	editorName: string;
	categories: string[];
}

export const noFilters = (): DownloadedSeriesFilters => ({
	sort: { field: 'title', direction: 'asc' },
	editorName: '',
	categories: []
});

export function findDownloads<Entry extends Pick<Serie, 'title' | 'editors' | 'category'>>(
	series: readonly Entry[],
	text: string,
	{ sort, editorName, categories }: DownloadedSeriesFilters
): Entry[] {
	const found = series.filter(
		({ title, editors, category = '' }) =>
			containsText(titleOf(title), text) &&
			(!editorName || editors.some((editor) => containsText(editor, editorName))) &&
			(categories.length === 0 || categories.includes(category))
	);
	const sign = sort.direction === 'asc' ? 1 : -1;
	return found.sort((a, b) => sign * titleOf(a.title).localeCompare(titleOf(b.title), 'it'));
}
