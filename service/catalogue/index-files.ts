import { createHash } from 'node:crypto';
import { gzipSync } from 'node:zlib';
import type { Routes } from '../http.ts';
import type { Serie } from './model.ts';
import { figures } from './views.ts';

const indexVersion = '1.1.5';
const sliceLength = 60;

const statusCodes = [
	'ongoing',
	'announced',
	'not_in_italy',
	'not_available',
	'hiatus',
	'ended',
	'dropped'
];

const names = (list: { name: string }[]) => list.map(({ name }) => name);

/** The 36 values of a series in the search index. */
function rowOf(serie: Serie, picture: (path: string) => string): unknown[] {
	const counts = figures(serie);
	return [
		serie.pathName,
		serie.title.en,
		serie.title.it,
		serie.title.jp,
		picture(serie.coverImage),
		serie.paper,
		serie.digital,
		statusCodes.indexOf(serie.status),
		serie.popularity,
		serie.ranking,
		serie.createdAt,
		serie.startDate,
		serie.category.name,
		names(serie.genres),
		names(serie.subgenres),
		names(serie.authors.map(({ author }) => author)),
		names(serie.editors.map(({ editor }) => editor)),
		serie.lastUpdate,
		serie.show,
		counts.paperVolumes,
		counts.digitalVolumes,
		counts.digitalChapters,
		serie.shortName,
		serie.subscription,
		counts.maxPrice,
		counts.minPrice,
		names(serie.editions),
		serie.newVolumes,
		serie.isComingSoon,
		serie.loadMode,
		counts.promoVolumes,
		counts.preorderDv,
		serie.description,
		serie.hiddengenres,
		serie.readingsPosition,
		serie.simulpub
	];
}

/** Files of the search index by name: slices of the catalogue, and a list of the slices. */
function makeFiles(series: Serie[], origin: string): Map<string, Buffer> {
	const files = new Map<string, Buffer>();
	const entries: string[] = [];
	const picture = (path: string) => (path ? `${origin}${path}` : '');
	for (let start = 0; start < series.length; start += sliceLength) {
		const rows = series.slice(start, start + sliceLength).flatMap((one) => rowOf(one, picture));
		const text = JSON.stringify(rows);
		const hash = createHash('sha1').update(text).digest('hex').slice(0, 16);
		const entry = `${start / sliceLength}-${hash}${indexVersion}`;
		entries.push(entry);
		files.set(`${entry}.json.gz`, gzipSync(text));
	}
	files.set(`hashtable-${indexVersion}.json`, Buffer.from(JSON.stringify(entries)));
	return files;
}

/** Files of the search index, which the app stores on the device. */
export const indexFileRoutes: Routes = (app, state) => {
	const cache = new WeakMap<Serie[], Map<string, Map<string, Buffer>>>();

	app.get('/:file', (request, reply) => {
		const { file } = request.params as { file: string };
		const origin = app.originOf(request);
		const byOrigin = cache.get(state.series) ?? new Map<string, Map<string, Buffer>>();
		cache.set(state.series, byOrigin);
		const files = byOrigin.get(origin) ?? makeFiles(state.series, origin);
		byOrigin.set(origin, files);
		const data = files.get(file);
		if (!data) return reply.callNotFound();
		const packed = file.endsWith('.gz');
		return reply
			.header('cache-control', packed ? 'public, max-age=31536000, immutable' : 'no-cache')
			.type(packed ? 'application/gzip' : 'application/json')
			.send(data);
	});
};
