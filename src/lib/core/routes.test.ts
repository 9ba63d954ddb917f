import { expect, test } from 'vitest';
import { routes } from './routes.ts';

test.each([
	[routes.home(), '/home'],
	[routes.profile('a/b?c'), '/profile/@a%2Fb%3Fc'],
	[routes.serie('..', { reviewId: 'x&y', tab: undefined }), '/serie/%252E%252E?reviewId=x%26y'],
	[routes.reader('a'), '/serie/a/1/1/1/reader'],
	[routes.advancedSearch({ genre: 'Sci-fi & +' }), '/advanced-search?genre=Sci-fi+%26+%2B']
])('builds the URL %s', (address, expected) => expect(address).toBe(expected));
