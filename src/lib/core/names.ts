/** Display names of users and series, including deleted ones. */
import { derived, get, type Readable } from 'svelte/store';
import { t } from './i18n/i18n.ts';
import { SIMULPUB_VOLUME, type SerieSummary, type UserSummary } from './records.ts';
import { titleOf } from './series.ts';

type NameOf<T> = (record?: Partial<T>) => string;

export const userName: Readable<NameOf<UserSummary>> = derived(
	t,
	(t): NameOf<UserSummary> =>
		({ username } = {}) =>
			username || t('common.deleted_user')
);

export const serieName: Readable<NameOf<SerieSummary>> = derived(
	t,
	(t): NameOf<SerieSummary> =>
		({ title = {} } = {}) =>
			titleOf(title, t('common.deleted_serie'))
);

/** Returns "Vol.2", for example, or "Simulpub" for chapters that don't belong to a volume yet. */
export const shortVolumeName = (number: number) =>
	number === SIMULPUB_VOLUME
		? get(t)('common.simulpub')
		: `${get(t)('common.volume_short')}${number}`;
