import { getEditor, getEditorPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Editor, Playlist, Sort } from '#lib/core/records.ts';
import { PublisherSeries } from './publisher-series.svelte.ts';

const BY_TITLE: Sort = { field: 'title', direction: 'asc' };

export class PublisherPlaylists {
	title = $state('');
	sort = $state.raw(BY_TITLE);
	view = $state<'grid' | 'table'>('grid');
	readonly list: PagedList<Playlist>;

	constructor(editorId: string) {
		this.list = new PagedList({
			limit: 24,
			sortValueOf: (playlist) => playlist[this.sort.field as 'title' | 'createdAt'],
			load: (cursor) =>
				getEditorPlaylists({
					...cursor,
					editorId,
					sort: this.sort,
					filter: { type: ['Editor'], ...(this.title && { title: this.title }) }
				})
		});
	}

	sortBy(sort = BY_TITLE): void {
		this.sort = sort;
		void this.list.reload();
	}

	reset(): void {
		this.title = '';
		this.view = 'grid';
		this.sort = BY_TITLE;
		this.list.clear();
	}
}

export class PublisherPage {
	readonly editorId: string;
	editor = $state.raw<Editor>();
	failed = $state(false);
	/** Whether the service responded with status 404. */
	missing = $state(false);
	/** Undefined until the publisher is loaded, because its series are searched by the publisher's name. */
	series = $state.raw<PublisherSeries>();
	readonly playlists: PublisherPlaylists;
	tab = $state('info');

	constructor(editorId: string) {
		this.editorId = editorId;
		this.playlists = new PublisherPlaylists(editorId);
		void this.load();
	}

	/** Resets the search and filters of the tab that is left. */
	show(tab: string): void {
		this.tab = tab;
		if (tab === 'playlists') this.series?.reset();
		else this.playlists.reset();
	}

	async load(): Promise<void> {
		this.failed = false;
		const { data, error, statusCode } = await getEditor(this.editorId);
		this.failed = error;
		this.missing = error && statusCode === 404;
		if (error) return;
		this.editor = data;
		this.series = new PublisherSeries(data.name);
	}
}
