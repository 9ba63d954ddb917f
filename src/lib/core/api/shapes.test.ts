/*
 * Checks that the converters bring differently shaped records into one form. Plain objects go
 * straight into them, without any request. Series and playlists are also converted a second time,
 * which must change nothing.
 */
import { expect, test } from 'vitest';
import { toContribution, toPlaylist, toSerie } from './shapes.ts';

test('converts all shapes of a series to one', () => {
	const serie = { pathName: 'luna', coverImage: 'luna.webp' };
	const detail = toSerie({
		...serie,
		title: { it: 'Luna', en: 'Moon' },
		category: { _id: 'c', name: 'Manga' },
		genres: [{ _id: 'g', name: 'Horror' }],
		authors: [{ author: { name: 'Ada', profileImage: 'ada.webp' }, role: 'plot' }],
		editors: [
			{ editor: { _id: 'e1', name: 'Prima' }, role: 'past' },
			{ editor: { _id: 'e2', name: 'Seconda' }, role: 'current' }
		]
	});
	// `editors` keeps both names, while `publisher` comes from the entry whose role is "current".
	expect(detail).toMatchObject({
		category: 'Manga',
		genres: ['Horror'],
		authors: ['Ada'],
		editors: ['Prima', 'Seconda'],
		publisher: { _id: 'e2', name: 'Seconda' },
		portraits: { Ada: 'ada.webp' }
	});
	expect(
		toSerie({ ...serie, titleIT: 'Luna', category: 'Manga', genres: ['Horror'] })
	).toMatchObject({ title: { it: 'Luna' }, category: 'Manga', genres: ['Horror'], editors: [] });
	// The names are plain strings by now, so `publisher` and `portraits` survive only because
	// unknown fields are kept.
	expect(toSerie(detail)).toEqual(detail);
	expect(toSerie({ ...serie, title: { it: '', jp: '月' } }).title.it).toBe('月');
});

test('converts a playlist’s creator and number of series', () => {
	const playlist = { _id: 'p', title: 'Estate', isPublic: true, seriesCovers: [] };
	const list = { entityKind: 'User', username: 'anna' } as const;
	expect(toPlaylist({ ...playlist, series: 3, createdBy: list })).toMatchObject({
		seriesNumber: 3,
		createdBy: { entityKind: 'User', name: 'anna' }
	});
	// The name is nested in `entityId` here, and the length of the `series` array gives the
	// number.
	const detail = { entityKind: 'User', entityId: { _id: 'u', username: 'anna' } } as const;
	const series = [{ pathName: 'luna', coverImage: '' }];
	expect(toPlaylist({ ...playlist, series, createdBy: detail })).toMatchObject({
		seriesNumber: 1,
		series: [{ pathName: 'luna', genres: [] }],
		createdBy: { _id: 'u', name: 'anna' }
	});
	const own = toPlaylist({ ...playlist, countSeries: 2, createdByVorlan: true });
	expect(own).toMatchObject({
		seriesNumber: 2,
		createdBy: { entityKind: 'Vorlan', name: 'Vorlan' }
	});
	// `countSeries` is gone after the first conversion, so the second one has to take the 2 from
	// `seriesNumber`.
	expect(toPlaylist(own)).toEqual(own);
});

test('converts reactions', () => {
	expect(toContribution({ reactions: { like: 2, funny: 1 }, myReaction: 'like' })).toEqual({
		reactions: { like: 2, funny: 1, total: 3 },
		userReaction: 'like'
	});
	// The empty reaction becomes undefined, which `toEqual` treats like a missing field.
	expect(toContribution({ userReaction: '' })).toEqual({ reactions: { total: 0 } });
});
