import { getActivities } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { getQueryParam, getQueryParamList, syncQueryParams } from '#lib/core/history/query.ts';
import type { Activity } from '#lib/core/records.ts';
import { isPublic } from './activity-facts.ts';
import type { ActivitySubject } from './activity-subject.ts';

export type EntityKind = 'series' | 'friend';

/**
 * Series or friend by which activities are filtered. If read from the page's address, only `_id` is
 * known.
 */
export interface ActivityEntity {
	_id: string;
	name?: string;
	image?: string;
}

export const ACTIVITY_GROUPS = [
	'friend',
	'contributions',
	'discussion',
	'group',
	'series',
	'purchase',
	'gift'
];

/** The service may send activities without an `_id`. */
export const idOfActivity = ({ _id, action, createdAt }: Activity) =>
	_id ?? `${action} ${createdAt}`;

/** Public activities of a user. The filters are stored in the page's address. */
export class ActivityFeed {
	entityKind = $state<EntityKind>(getQueryParam('entityKind') === 'friend' ? 'friend' : 'series');
	entity = $state.raw(entityFromAddress());
	groups = $state.raw(getQueryParamList('type').filter((name) => ACTIVITY_GROUPS.includes(name)));
	readonly list: PagedList<Activity>;
	/** Content of the activity popup that was opened last, so that Back can display the popup again. */
	subject = $state.raw<ActivitySubject>({});

	constructor(username: string) {
		this.list = new PagedList({
			idOf: idOfActivity,
			sortValueOf: ({ createdAt }) => createdAt,
			shows: isPublic,
			load: (cursor) => {
				const { entityKind, entity, groups } = this;
				const entityId = entity?._id;
				syncQueryParams({ entityId, entityKind, type: groups }, { entityKind: 'series' });
				return getActivities({
					username,
					...cursor,
					sort: { field: 'createdAt', direction: 'desc' },
					filter: {
						entityKind,
						...(entityId && { entityId }),
						...(groups.length > 0 && { actionType: groups })
					}
				});
			}
		});
		subscribeWeakly(this, 'review', ({ reviewId, review }) => {
			const { items } = this.list;
			const entry = items.find(({ content }) => content.entityId?._id === reviewId);
			if (entry && !review) this.list.remove(idOfActivity(entry));
		});
	}

	/** Without an entity, removes the filter. */
	filterByEntity(entity?: ActivityEntity): void {
		this.entity = entity;
		void this.list.reload();
	}

	showGroups(groups: string[]): void {
		this.groups = groups;
		void this.list.reload();
	}

	/** Switches the search field between series and friends, and removes a filter of the other kind. */
	selectKind(kind: EntityKind): void {
		this.entityKind = kind;
		if (this.entity) this.filterByEntity();
	}
}

function entityFromAddress(): ActivityEntity | undefined {
	const _id = getQueryParam('entityId');
	return _id ? { _id } : undefined;
}
