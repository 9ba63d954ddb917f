import { createHash } from 'node:crypto';
import { gzipSync } from 'node:zlib';
import type { FastifyRequest, onSendAsyncHookHandler } from 'fastify';
import type { Routes } from '../http.ts';
import type { Serie } from './model.ts';
import { figures } from './views.ts';

const indexVersion = '1.1.5';
/** Number of series per chunk. */
const chunkLength = 60;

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

/** The 36 values of a series in the search index, in their order there. */
function rowOf(serie: Serie) {
	const counts = figures(serie);
	return {
		pathName: serie.pathName,
		titleEN: serie.title.en,
		titleIT: serie.title.it,
		titleJP: serie.title.jp,
		coverImage: serie.coverImage,
		paper: serie.paper,
		digital: serie.digital,
		status: statusCodes.indexOf(serie.status),
		popularity: serie.popularity,
		ranking: serie.ranking,
		createdAt: serie.createdAt,
		startDate: serie.startDate,
		category: serie.category.name,
		genres: names(serie.genres),
		subgenres: names(serie.subgenres),
		authors: names(serie.authors.map(({ author }) => author)),
		editors: names(serie.editors.map(({ editor }) => editor)),
		lastUpdate: serie.lastUpdate,
		show: serie.show,
		paperVolumes: counts.paperVolumes,
		digitalVolumes: counts.digitalVolumes,
		digitalChapters: counts.digitalChapters,
		shortName: serie.shortName,
		subscription: serie.subscription,
		maxPrice: counts.maxPrice,
		minPrice: counts.minPrice,
		editions: names(serie.editions),
		newVolumes: serie.newVolumes,
		isComingSoon: serie.isComingSoon,
		loadMode: serie.loadMode,
		promoVolumes: counts.promoVolumes,
		preorderDv: counts.preorderDv,
		description: serie.description,
		hiddengenres: serie.hiddengenres,
		readingsPosition: serie.readingsPosition,
		simulpub: serie.simulpub
	};
}

type Row = Partial<ReturnType<typeof rowOf>>;

/** Joins the values of all rows in one list. The first row must have all fields. */
function joinRows(rows: Row[]): string {
	const fields = Object.keys(rows[0]!) as (keyof Row)[];
	return JSON.stringify(rows.flatMap((row) => fields.map((field) => row[field])));
}

/** Files of the search index, which the app stores on the device: chunks, and a list of their names. */
export const indexFileRoutes: Routes = (app, state) => {
	/** The name also depends on the request's host, which is part of the covers' URLs. */
	function chunkOf(request: FastifyRequest, number: number): { name: string; rows: Row[] } {
		const start = number * chunkLength;
		const rows = state.series.slice(start, start + chunkLength).map(rowOf);
		const text = app.originOf(request) + JSON.stringify(rows);
		const hash = createHash('sha1').update(text).digest('hex').slice(0, 16);
		return { name: `${number}-${hash}${indexVersion}`, rows };
	}

	app.get(`/hashtable-${indexVersion}.json`, (request, reply) => {
		const length = Math.ceil(state.series.length / chunkLength);
		const chunks = Array.from({ length }, (_, number) => chunkOf(request, number).name);
		return reply.header('cache-control', 'no-cache').send(chunks);
	});

	const pack: onSendAsyncHookHandler = async (_request, _reply, text) =>
		text && gzipSync(text as string);

	app.get('/:file.json.gz', { onSend: pack }, (request, reply) => {
		const { file } = request.params as { file: string };
		const { name, rows } = chunkOf(request, Number.parseInt(file));
		if (name !== file) return reply.callNotFound();
		reply.header('cache-control', 'public, max-age=31536000, immutable').type('application/gzip');
		return reply.serializer(joinRows).send(rows);
	});
};
