import { ofShownSerie, type ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import { convertPage } from '#lib/core/api/responses.ts';
import { getComments } from '#lib/core/api/community.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { SerieComment } from '#lib/core/records.ts';
import { ReviewList } from '../../reviews/review-list.svelte.ts';
import { Discussions } from '../../volumes/discussions.svelte.ts';

/** Overview of a series' community: top comments, reviews and recent discussions. */
export class SerieOpinions {
	readonly comments: PagedList<SerieComment>;
	readonly reviews: ReviewList;
	readonly discussions: Discussions;

	constructor(serie: ShownSerie) {
		const { pathName } = serie;
		this.comments = new PagedList({
			sortValueOf: ({ reactions }) => reactions.total,
			load: (cursor) =>
				convertPage(
					getComments({
						...cursor,
						sort: { field: 'reactions', direction: 'desc' },
						entityId: pathName
					}),
					(comment): SerieComment => ({ ...comment, series: serie.record })
				)
		});
		this.reviews = new ReviewList(pathName, {
			sortName: 'desc_vote',
			// Excludes votes without a review text.
			shows: ({ text }) => Boolean(text)
		});
		this.discussions = new Discussions(serie.record, 'most_recent');
	}

	/** True if there are no comments, reviews and discussions. */
	get none(): boolean {
		return this.comments.empty && this.reviews.empty && this.discussions.empty;
	}

	/** Adds the user's new comment at the top. */
	take(comment: SerieComment): void {
		const isShown = this.comments.items.some(({ _id }) => _id === comment._id);
		if (!isShown) this.comments.pin(comment);
	}
}

export const opinionsOn = ofShownSerie((serie) => new SerieOpinions(serie));
