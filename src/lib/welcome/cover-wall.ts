import { BY_POPULARITY, indexReady, seriesIndex } from '#lib/comics/series-index/series-index.ts';

const COLUMNS = 8;
const COVERS = 8;

/** Returns the covers of the most popular series in columns, repeated if there are too few. */
export async function findWall(subscription: boolean): Promise<string[][]> {
	await indexReady;
	const found = seriesIndex.find('', {
		...BY_POPULARITY,
		...(subscription && { mustHaveSubscription: true })
	});
	return toColumns(found.slice(0, COLUMNS * COVERS).flatMap(({ coverImage }) => coverImage || []));
}

function toColumns(covers: string[]): string[][] {
	if (covers.length === 0) return [];
	return Array.from({ length: COLUMNS }, (_, column) =>
		Array.from({ length: COVERS }, (_, row) => covers[(column * COVERS + row) % covers.length]!)
	);
}
