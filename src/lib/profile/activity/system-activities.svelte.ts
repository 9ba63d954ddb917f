/*
 * Loads the account's log page by page, restricted to the system actions and sorted by date.
 * Direction and search start with the values in the address, and each load writes the current ones
 * back before it requests the next activities.
 */
import { get } from 'svelte/store';
import { getActivities } from '#lib/core/api/users.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import type { Activity, Sort } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { SYSTEM_ACTIVITY_ACTIONS } from './account-activity.ts';
import { idOfActivity } from './activity-feed.svelte.ts';

/** Log of the signed-in user's account. Search and sort order are stored in the page's address. */
export class SystemActivities extends PagedList<Activity> {
	direction = $state<Sort['direction']>(getQueryParam('direction') === 'asc' ? 'asc' : 'desc');

	search = $state(getQueryParam('search') ?? '');

	constructor() {
		super({
			idOf: idOfActivity,
			sortValueOf: ({ createdAt }) => createdAt,
			shows: ({ action }) => SYSTEM_ACTIVITY_ACTIONS.includes(action),
			// This function uses `this`, which doesn't exist until `super` has returned, so the
			// base constructor must not call it.
			load: (cursor) => {
				const { direction } = this;
				// A search of spaces only becomes empty and is then left out of the filter.
				const search = this.search.trim();
				const type = SYSTEM_ACTIVITY_ACTIONS;
				syncQueryParams({ direction, search, type }, { direction: 'desc' });
				return getActivities({
					username: get(user).username ?? '',
					...cursor,
					sort: { field: 'createdAt', direction },
					filter: { actionType: SYSTEM_ACTIVITY_ACTIONS, ...(search && { search }) }
				});
			}
		});
	}
}
