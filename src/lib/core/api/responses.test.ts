/*
 * Checks that endpoint wrappers give one result for the different replies that mean the same
 * thing, and that real failures stay failures. Each case replaces the global `fetch` with a stub,
 * so the shared request and conversion code runs without a network. The first table holds replies
 * that must count as success; the tests after it hold replies that must remain errors, since an
 * empty result would there lead to existing data being replaced.
 */
import { expect, test, vi } from 'vitest';
import { getMyComment, getMyReview, getReview, getSubthreads, getThread } from './community.ts';
import { getSerie, getUserLibrarySerie, resetReader } from './series.ts';
import { getActivities, getUserLibraryGenres } from './users.ts';

const json = (body: unknown, status = 200) => Response.json(body, { status });
/**
 * A response with status 204 must have a null body, so `json` can't build this one:
 * `Response.json` would throw.
 */
const empty = () => new Response(null, { status: 204 });
const refused = (status: number) => json({ message: 'REVIEW_ERROR.REVIEW_NOT_FOUND' }, status);

const serie = { pathName: 'luna', coverImage: '' };
const review = { _id: 'r1', vote: 8 };

// `{}` as expected data requires no particular field, whereas undefined requires that no record
// comes back. A page without `totalItems` gets Infinity if it has entries and 0 if it has none.
test.each([
	[
		'a missing review',
		() => getMyReview({ pathName: 'luna' }),
		[empty(), json(''), refused(400), refused(404)],
		{}
	],
	[
		'a series outside the library',
		() => getUserLibrarySerie({ pathName: 'luna', username: 'ada' }),
		[empty(), json({})],
		{}
	],
	['a missing comment', () => getMyComment({ seriesId: 's1' }), [empty(), refused(404)], undefined],
	[
		'an empty list',
		() => getSubthreads({}),
		[empty(), json({ page: [], totalItems: 0 }), json({ page: [] }), json({ totalItems: 0 })],
		{ page: [], totalItems: 0 }
	],
	[
		'a list of unknown length',
		() => getActivities({ username: 'ada' }),
		[json({ page: [{ _id: 'a1', content: {} }] })],
		{ totalItems: Infinity }
	],
	[
		'activities without an ID, which can’t be the cursor for another page',
		() => getActivities({ username: 'ada' }),
		[json({ page: [{ content: {} }] }), json({ page: [{ content: {} }], totalItems: 230 })],
		{ totalItems: 1 }
	],
	[
		'a review with or without its series',
		() => getReview({ reviewId: 'r1' }),
		[json(review), json({ ...review, series: serie })],
		expect.not.objectContaining({ series: expect.anything() })
	],
	[
		'a post without a picture, or whose picture couldn’t be uploaded',
		() => getThread({ threadId: 't1' }),
		[json({ attachments: [] }), json({ attachments: [{ image: 'err' }] })],
		{ attachments: [] }
	],
	[
		'a TV series',
		() => getSerie('luna'),
		['serieTv', 'serie_tv'].map((type) => json({ ...serie, otherMedia: [{ type }] })),
		{ otherMedia: [{ type: 'serieTv' }] }
	],
	[
		'the user’s series of a genre, or their number',
		() => getUserLibraryGenres({ username: 'ada' }),
		[['luna', 'nido'], 2].map((series) => json({ genres: [{ name: 'Horror', series }] })),
		{ genres: [{ name: 'Horror', number: 2 }] }
	],
	['a new reading session without a token', resetReader, [empty(), json({})], {}]
])('accepts all forms of %s', async (_, request, forms, data) => {
	for (const form of forms) {
		// Each form serves a single request, because the body of a response can be read only once.
		vi.stubGlobal('fetch', async () => form);
		const answer = await request();
		expect(answer.error).toBe(false);
		if (data) expect(answer.data).toMatchObject(data);
		else expect(answer.data).toBeUndefined();
	}
});

// The answers are functions so that the rejected promise is created only when `fetch` is called,
// not as an unhandled rejection while the table is built.
test.each([
	['an expired session', () => refused(401)],
	['too many requests', () => refused(429)],
	['an unavailable service', () => refused(503)],
	['a gateway’s page', () => new Response('<h1>Not Found</h1>', { status: 404 })],
	['a lost connection', () => Promise.reject(new TypeError('offline'))]
])('%s doesn’t count as a missing review, which a new one could overwrite', async (_, answer) => {
	vi.stubGlobal('fetch', async () => answer());
	expect(await getMyReview({ pathName: 'luna' })).toMatchObject({ error: true });
});

// Status 400 is accepted for a missing review, but here `convert` passes the failure through
// unchanged.
test('a refused request doesn’t count as a series outside the library, whose volumes would be replaced', async () => {
	vi.stubGlobal('fetch', async () => refused(400));
	const answer = await getUserLibrarySerie({ pathName: 'luna', username: 'ada' });
	expect(answer).toMatchObject({ error: true });
});
