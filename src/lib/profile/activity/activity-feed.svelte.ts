import { getActivities } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { getQueryParam, getQueryParamList, syncQueryParams } from '#lib/core/history/query.ts';
import type { Activity } from '#lib/core/records.ts';
import { isPublic } from './activity-facts.ts';
import type { ActivitySubject } from './read-activity.ts';

export type EntityKind = 'series' | 'friend';

/** A series or a friend; without a name when only the page's address tells of it. */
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

/** The service may not name the entries of a history. */
export const idOfActivity = ({ _id, action, createdAt }: Activity) =>
	_id ?? `${action} ${createdAt}`;

/** What somebody did, as everybody may see it. Its filters stand in the page's address. */
export class ActivityFeed {
	entityKind = $state<EntityKind>(getQueryParam('entityKind') === 'friend' ? 'friend' : 'series');
	entity = $state.raw(entityFromAddress());
	/** Names of groups. */
	groups = $state.raw(getQueryParamList('type').filter((name) => ACTIVITY_GROUPS.includes(name)));
	readonly list: PagedList<Activity>;
	/** What was opened last: whoever comes back from there finds it open again. */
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

	/** Shows only what is about this one, or everything again. */
	showOnly(entity?: ActivityEntity): void {
		this.entity = entity;
		void this.list.reload();
	}

	showGroups(groups: string[]): void {
		this.groups = groups;
		void this.list.reload();
	}

	/** What is looked for next; an entry of the other kind is of no use to it. */
	lookFor(kind: EntityKind): void {
		this.entityKind = kind;
		if (this.entity) this.showOnly();
	}
}

function entityFromAddress(): ActivityEntity | undefined {
	const _id = getQueryParam('entityId');
	return _id ? { _id } : undefined;
}
