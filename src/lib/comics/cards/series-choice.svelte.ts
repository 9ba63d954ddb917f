import { openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import type { CardSerie } from './card-context.ts';

interface Changes {
	added: CardSerie[];
	removed: CardSerie[];
}

/** Returns the series that `others` doesn't contain. */
function without(series: readonly CardSerie[], others: readonly CardSerie[]) {
	const paths = new Set(others.map(({ pathName }) => pathName));
	return series.filter(({ pathName }) => !paths.has(pathName));
}

/**
 * Selection of series that is based on a saved list. Added and removed series are kept as a draft until
 * they are saved.
 */
export class SeriesChoice {
	readonly draft: Draft<Changes>;
	readonly #saved: () => readonly CardSerie[];

	/** `id` identifies the draft. `saved` returns the list that the service has stored. */
	constructor(id: string, saved: () => readonly CardSerie[]) {
		this.draft = openDraft(id, { added: [], removed: [] });
		this.#saved = saved;
	}

	get added(): CardSerie[] {
		return without(this.draft.fields.added, this.#saved());
	}

	get chosen(): CardSerie[] {
		return [...without(this.#saved(), this.draft.fields.removed), ...this.added];
	}

	set chosen(series: CardSerie[]) {
		this.draft.fields.added = without(series, this.#saved());
		this.draft.fields.removed = without(this.#saved(), series);
	}
}
