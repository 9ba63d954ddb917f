import type { User } from '../accounts/model.ts';
import { currentUser, paramsOf, queryOf } from '../request.ts';
import type { Chapter, Serie, Volume } from '../catalogue/model.ts';
import { serieOf } from '../catalogue/series.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { findRecord } from '../library/records.ts';
import type { State } from '../state.ts';
import { pagePayload } from './pages.ts';
import { readingsOf } from './readings.ts';
import { holdReaderSession } from './session.ts';

/** Number of pages that can be read of a limited free chapter. */
const previewPages = 4;

type Access = 'whole' | 'subscription' | 'preview' | 'buy' | 'wait';

const isAhead = (date?: string) => date !== undefined && new Date(date) > now();

function accessTo(
	state: State,
	serie: Serie,
	volume: Volume,
	chapter: Chapter,
	user?: User
): Access {
	if (isAhead(volume.publicationDate) || isAhead(volume.releaseDate)) return 'wait';
	if (isAhead(chapter.releaseDate)) return 'wait';
	const record = user && findRecord(state, user, serie.pathName);
	if (record?.purchased.some((bought) => bought.volume === volume.number)) return 'whole';
	if (chapter.free && !chapter.limited) return 'whole';
	const subscribed = state.subscriptions.some(
		({ userId, expires }) => userId === user?._id && new Date(expires) > now()
	);
	if (volume.subscription && subscribed) return 'subscription';
	return chapter.free ? 'preview' : 'buy';
}

export const chapterRoutes: Routes = (app, state) => {
	app.get(`${main}/series/:pathName/volume/:volume/chapter/:chapter`, async (request) => {
		const serie = serieOf(request);
		const params = paramsOf(request);
		const volume = serie.volumes.find(({ number }) => number === Number(params.volume));
		const chapter = volume?.chapters.find(({ number }) => number === Number(params.chapter));
		if (!volume || !chapter) fail(404, 'CHAPTER_ERROR.CHAPTER_NOT_FOUND');

		const user = currentUser(request);
		const readerToken = user && holdReaderSession(state, user, request);
		const access = accessTo(state, serie, volume, chapter, user);
		if (access === 'wait') fail(409, 'VOLUME_ERROR.VOLUME_NOT_RELEASED', { readerToken });
		if (access === 'buy') fail(403, 'VOLUME_ERROR.VOLUME_NOT_PURCHASED', { readerToken });

		const count = access === 'preview' ? Math.min(previewPages, chapter.pages) : chapter.pages;
		const indexes = Array.from({ length: count }, (_, index) => index);
		const path = `/pages/${serie.pathName}/${volume.number}/${chapter.number}`;
		const download = queryOf(request).download === 'true';
		const payloads = download
			? await Promise.all(indexes.map((index) => pagePayload(serie, chapter, index)))
			: [];
		return {
			_id: chapter._id,
			number: chapter.number,
			title: { it: chapter.titleIT, en: '', jp: '' },
			pages: indexes.map((index) => `${path}/${index + 1}`),
			free: chapter.free,
			limited: chapter.limited,
			extra: chapter.extra,
			subscription: access === 'subscription' ? readingsOf(state, user!, volume._id) : undefined,
			totalPagesSize: download ? payloads.reduce((sum, { length }) => sum + length, 0) : undefined,
			readerToken
		};
	});
};
