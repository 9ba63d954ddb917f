import { allows, currentUser, filterOf, listOf, paramsOf, userNamed } from '../request.ts';
import { main, type Routes } from '../http.ts';
import { sortedPage, withoutTotals } from '../pagination.ts';
import { findSerie, findUser, serieSummary, userSummary, type State } from '../state.ts';
import type { Activity } from './model.ts';
import { canSee } from './people.ts';

/** Activities that only their owner can see. */
const systemActions = ['account', 'role', 'ticket'];

/** Actions that belong to the filter options of the activity feed. */
const groups: Record<string, string[]> = {
	contributions: ['review', 'comment'],
	series: ['add', 'drop', 'completed']
};

interface ActivityFilter {
	actionType?: string[];
	search?: string;
	/** ID of a series or user. */
	entityId?: string;
}

function activityView(state: State, { userId, content, ...activity }: Activity) {
	const { series = [], user: otherId, entity, transaction: transactionId, ...more } = content;
	const owner = findUser(state, userId);
	const other = otherId ? findUser(state, otherId) : undefined;
	const transaction = state.transactions.find((one) => one._id === transactionId);
	return {
		...activity,
		user: owner && userSummary(owner),
		content: {
			...more,
			series: series.flatMap((path) => {
				const serie = findSerie(state, path);
				return serie ? [serieSummary(serie)] : [];
			}),
			entityId: other ? userSummary(other) : entity ? { _id: entity } : undefined,
			transaction: transaction && {
				_id: transaction._id,
				volumesNumber: transaction.volumes?.length ?? 0,
				volumes: (transaction.volumes ?? []).map(({ pathName, number }) => ({
					number,
					coverImage: findSerie(state, pathName)?.volumes.find((one) => one.number === number)
						?.coverImage
				}))
			}
		}
	};
}

function matches(view: ReturnType<typeof activityView>, search: string): boolean {
	const { series, entityId, ...texts } = view.content;
	const words = [
		...series.map(({ title }) => title.it),
		entityId && 'username' in entityId ? entityId.username : '',
		...Object.values(texts).filter((text) => typeof text === 'string')
	];
	return words.join(' ').toLowerCase().includes(search.toLowerCase());
}

export const activityRoutes: Routes = (app, state) => {
	app.post(`${main}/users/:username/activities`, (request) => {
		const viewer = currentUser(request);
		const owner = userNamed(state, paramsOf(request).username);
		if (!canSee(state, owner, viewer)) return undefined;
		const filter = filterOf<ActivityFilter>(request);
		const wanted = listOf(filter.actionType).flatMap((name) => groups[name] ?? name);
		const entity = findSerie(state, filter.entityId ?? '')?.pathName ?? filter.entityId;
		const found = state.activities.filter(
			({ userId, action, content }) =>
				userId === owner._id &&
				(owner === viewer || !systemActions.includes(action)) &&
				allows(wanted, [action]) &&
				(!entity || content.user === entity || content.series?.includes(entity))
		);
		const views = found
			.map((one) => activityView(state, one))
			.filter((view) => !filter.search || matches(view, String(filter.search)));
		const newest = { field: 'createdAt', direction: 'desc' };
		return withoutTotals(sortedPage(request, views, { createdAt: 'createdAt' }, newest, 50));
	});
};
