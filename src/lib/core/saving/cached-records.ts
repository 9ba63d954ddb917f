/**
 * Caches of community records and playlists. Every response that contains such a record updates its
 * cache, so that all screens display the same version.
 */
import { EMPTIED } from '../api/decode.ts';
import type { ApiResult } from '../api/request.ts';
import type { Comment, Discussion, Page, Playlist, Reactable, Review, Thread } from '../records.ts';
import { RecordCache } from './record-cache.svelte.ts';

/** Board posts, comments on volumes, and replies to both. */
export const posts = new RecordCache<Thread>();
/** Comments on series. */
export const comments = new RecordCache<Comment>();
export const reviews = new RecordCache<Review>();
/** Posts, comments and reviews by ID, for their reactions. */
export const reactables = new RecordCache<{ item: Reactable }>();
export const discussions = new RecordCache<Discussion>();
export const playlists = new RecordCache<Playlist>();
/** Number of board posts and of reviews with a text, by the series' path name. */
export const serieCounts = new RecordCache<{ comments: number; reviews: number }>();

export const cachedPost = (post: Thread) => posts.get(post._id, post) as Thread;
export const cachedComment = <T extends Comment>(comment: T) =>
	comments.get(comment._id, comment) as T;
export const cachedReview = (review: Review) => reviews.get(review._id, review) as Review;
export const cachedDiscussion = (known: Discussion) =>
	discussions.get(known._id, known) as Discussion;
export const cachedPlaylist = (playlist: Playlist) =>
	playlists.get(playlist._id, playlist) as Playlist;

/** Adds fields that were null in the response as undefined, so that their cached values are removed. */
function withEmptied<T extends object>(record: T & { [EMPTIED]?: string[] }): T {
	const empty = record[EMPTIED]?.map((name) => [name, undefined]) ?? [];
	return { ...Object.fromEntries(empty), ...record };
}

/** Stores the records of a response in the cache and returns the response. */
export async function cacheResponse<T extends { _id: string }, Answer extends Partial<T> | Page<T>>(
	records: RecordCache<T>,
	call: Promise<ApiResult<Answer>>
): Promise<ApiResult<Answer>> {
	const requestedAt = performance.now();
	const answer = await call;
	if (answer.error || !answer.data) return answer;
	const { data } = answer;
	for (const record of 'page' in data ? data.page : [data as Partial<T>]) {
		if (!record._id) continue;
		records.store(record._id, withEmptied(record), requestedAt);
		if ('reactions' in record)
			reactables.store(record._id, { item: record as Reactable }, requestedAt);
	}
	return answer;
}

/** Adds `change` to a cached counter, for example after the user has posted a reply. */
export function adjustCount<Field extends string, T extends Record<Field, number>>(
	records: RecordCache<T>,
	id: string,
	field: Field,
	change: number
): void {
	const add = (number?: number) => (number === undefined ? number : Math.max(0, number + change));
	if (change !== 0) records.show(id, field, add as (number?: T[Field]) => T[Field]).confirm();
}
