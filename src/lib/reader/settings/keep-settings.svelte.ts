import { get } from 'svelte/store';
import { saveReaderSettings } from '#lib/core/api/series.ts';
import { debounce } from '#lib/core/helpers.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import { changeOwn } from '#lib/comics/serie/own-records.ts';
import type { ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import type { Reader } from '../reader.svelte.ts';
import { toSaved } from './saved-settings.ts';

/** Stores the settings with the series whenever the user has changed them. */
export function keepSettings(reader: Reader, serie: ShownSerie): void {
	const save = debounce(() => {
		const readerSettings = toSaved(reader.settings);
		// Offline they travel with the reading progress.
		if (!reader.hasProgress || get(offlineNavigation)) return;
		void changeOwn(
			serie.pathName,
			'userData',
			(data) => ({ ...data, readerSettings }),
			() => saveReaderSettings({ seriePath: serie.pathName, readerSettings })
		);
	}, 600);

	let known = JSON.stringify(toSaved(reader.settings));
	$effect(() => {
		const current = JSON.stringify(toSaved(reader.settings));
		if (current !== known) save();
		known = current;
	});
}
