import { debounce } from '#lib/core/helpers.ts';
import { readingSavingOf } from '#lib/comics/serie/reading-saving.ts';
import type { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import type { Reader } from '../reader.svelte.ts';
import { toSaved } from './saved-settings.ts';

/** Saves the reader settings of a series after the user has changed them. */
export function autosaveSettings(reader: Reader, serie: ShownSerie): void {
	const saving = readingSavingOf(serie.pathName);
	const save = debounce(
		() => saving.save({ readerSettings: toSaved(reader.settings) }, saving.moment(serie.userData)),
		600
	);

	let known = JSON.stringify(toSaved(reader.settings));
	$effect(() => {
		const current = JSON.stringify(toSaved(reader.settings));
		// Settings are only saved for series in the library.
		if (current === known || !reader.hasProgress) return;
		known = current;
		save();
	});
}
