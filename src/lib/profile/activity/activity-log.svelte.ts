import { get } from 'svelte/store';
import type { PagePlace } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { ActivityFeed } from './activity-feed.svelte.ts';
import { SystemActivities } from './system-activities.svelte.ts';

/**
 * State of the user's own activity page, which displays either the public activities or the account's
 * log.
 */
export class ActivityLog {
	feed = $state.raw<ActivityFeed>();
	system = $state.raw<SystemActivities>();
	#view: PagePlace['activityLog'];

	show(view: PagePlace['activityLog']): void {
		if (view === this.#view) return;
		this.#view = view;
		this.feed = view === 'public' ? new ActivityFeed(get(user).username ?? '') : undefined;
		this.system = view === 'system' ? new SystemActivities() : undefined;
	}
}
