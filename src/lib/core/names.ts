/** What people and series are called where they are only named, also once they are gone. */
import { derived, type Readable } from 'svelte/store';
import { t } from './i18n/i18n.ts';
import type { SerieSummary, UserSummary } from './records.ts';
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
