import { filterOf, paramsOf, serieNamed } from '../request.ts';
import { matches } from '../catalogue/search.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { findSerie, type State } from '../state.ts';
import { generalBoardId, type Discussion } from './model.ts';
import { discussionView } from './views.ts';

const sorts = { comments: 'comments', updatedAt: 'updatedAt', memberCount: 'members.length' };

interface DiscussionFilter {
	official?: boolean;
	seriesPathName?: string;
	seriesDiscussion?: boolean;
	/** ID of a series. */
	series?: string;
	title?: string;
}

/** Returns the discussion of a board or volume, and creates it on the first request. */
export function discussionOf(state: State, id: string): Discussion | undefined {
	const known = state.discussions.find((one) => one._id === id);
	if (known) return known;
	const made = id === generalBoardId ? { title: 'board#general' } : fromSerie(state, id);
	if (!made) return undefined;
	const discussion: Discussion = {
		_id: id,
		official: true,
		seriesDiscussion: false,
		members: [],
		updatedAt: now().toISOString(),
		...made
	};
	state.discussions.push(discussion);
	return discussion;
}

function fromSerie(state: State, id: string) {
	for (const { pathName, coverImage, officialGroup, volumes, createdAt } of state.series) {
		if (officialGroup.seriesDiscussion._id === id) {
			return { title: `${pathName}#Bacheca`, pathName, coverImage, seriesDiscussion: true };
		}
		const volume = volumes.find((one) => one.discussion._id === id);
		if (volume) {
			return {
				title: `${pathName}#Volume ${volume.number}`,
				pathName,
				coverImage: volume.coverImage,
				volume: volume.number,
				updatedAt: createdAt
			};
		}
	}
	return undefined;
}

export const discussionRoutes: Routes = (app, state) => {
	app.post(`${main}/discussions/all`, (request) => {
		const filter = filterOf<DiscussionFilter>(request);
		const serie = findSerie(state, filter.seriesPathName ?? filter.series ?? '');
		const ofSerie = Boolean(filter.seriesPathName || filter.series);
		for (const { discussion } of serie?.volumes ?? []) discussionOf(state, discussion._id);
		const found = state.discussions.filter(
			(one) =>
				one.pathName !== undefined &&
				(!ofSerie || one.pathName === serie?.pathName) &&
				(filter.official === undefined || one.official === filter.official) &&
				(filter.seriesDiscussion === undefined ||
					one.seriesDiscussion === filter.seriesDiscussion) &&
				matches(`${findSerie(state, one.pathName)?.title.it} ${one.title}`, filter.title)
		);
		const views = found.map((one) => discussionView(state, one));
		return sortedPage(request, views, sorts, { field: 'updatedAt', direction: 'desc' });
	});

	app.get(`${main}/discussions/:id`, (request) => {
		const discussion = discussionOf(state, paramsOf(request).id ?? '');
		return discussion
			? discussionView(state, discussion)
			: fail(404, 'DISCUSSION_ERROR.DISCUSSION_NOT_FOUND');
	});

	app.get(`${main}/series/:pathName/discussion`, (request) => {
		const serie = serieNamed(state, paramsOf(request).pathName);
		const board = discussionOf(state, serie.officialGroup.seriesDiscussion._id);
		return board && discussionView(state, board);
	});
};
