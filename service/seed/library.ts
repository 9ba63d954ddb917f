import type { User } from '../accounts/model.ts';
import { simulpubVolume, type Serie } from '../catalogue/model.ts';
import { daysFromNow } from '../clock.ts';
import type { LibraryRecord, Position, ReadingStatus } from '../library/model.ts';
import { readable } from '../social/casting.ts';
import { findSerie, findUser, idOf, type State } from '../state.ts';
import { dice, type Dice } from './dice.ts';

interface Entry {
	status: ReadingStatus;
	format?: LibraryRecord['format'];
	/** Number of purchased volumes, counted from the first one. */
	bought?: number;
	/** Number of owned paper volumes, counted from the first one; half of them are marked as read. */
	owned?: number;
	at?: Position;
	bookmarks?: Position[];
}

const page = (volume: number, chapter: number, page: number): Position => ({
	volume,
	chapter,
	page
});

/**
 * Library of the demo user "lettore", with a series for every state that the app displays differently.
 */
const shelf: Record<string, Entry> = {
	'la-panetteria-in-fondo-al-mare': { status: 'reading', bought: 3, at: page(2, 5, 7) },
	'capitan-ritardo': {
		status: 'reading',
		bought: 1,
		at: page(1, 2, 4),
		bookmarks: [page(1, 1, 6), page(1, 2, 2)]
	},
	'il-robot-che-temeva-i-temporali': {
		status: 'reading',
		format: ['digital', 'paper'],
		bought: 2,
		owned: 5,
		at: page(2, 6, 3)
	},
	'club-di-nuoto-per-fantasmi': { status: 'reading', at: page(1, 1, 5) },
	'cuore-a-bassa-batteria': { status: 'reading', bought: 4, at: page(4, 4, 2) },
	'un-estate-a-roccasalmastra': { status: 'completed', bought: 1, at: page(1, 3, 9) },
	'nonna-dinamite': { status: 'planToRead', bought: 1 },
	'la-spadaccina-miope': {
		status: 'completed',
		format: ['digital', 'paper'],
		bought: 12,
		owned: 12,
		at: page(12, 44, 8)
	},
	'lettere-a-una-balena': { status: 'reading', format: ['paper'], owned: 2 },
	'il-mio-coinquilino-sorge-a-mezzanotte': { status: 'pause', bought: 2, at: page(2, 2, 6) },
	'kitsune-and-associati': { status: 'pause', at: page(1, 1, 8) },
	'marea-nera-su-porto-fuliggine': { status: 'drop', bought: 1, at: page(1, 1, 3) },
	'kessandra-le-rotte-perdute': { status: 'planToRead' },
	'il-ramen-del-drago-stonato': { status: 'reading', bought: 2, at: page(1, 3, 2) },
	'sette-vedove-e-un-tango': { status: 'completed', bought: 1, at: page(1, 2, 9) },
	'il-sarto-delle-ombre': { status: 'planToRead', format: ['paper'], owned: 1 },
	'giardinaggio-per-mostri-gentili': { status: 'reading', bought: 1, at: page(1, 1, 4) }
};

const wishes: Record<string, { digital?: number[]; paper?: number[] }> = {
	'la-panetteria-in-fondo-al-mare': { digital: [4, 5] },
	'nonna-dinamite': { digital: [2, 3] },
	'lettere-a-una-balena': { paper: [3, 4] },
	'kessandra-le-rotte-perdute': { digital: [1] },
	'il-robot-che-temeva-i-temporali': { digital: [3], paper: [6] }
};

export function seedLibrary(state: State): void {
	const wish = (user: User, serie: Serie, digital: number[], paper: number[]) => {
		const edition = serie.editions[0]?.name;
		state.wishlists.push({
			_id: idOf(`wish ${user.username} ${serie.pathName}`),
			userId: user._id,
			pathName: serie.pathName,
			digital,
			paper: paper.length && edition ? [{ edition, number: paper }] : [],
			createdAt: daysFromNow(-10)
		});
	};
	const reader = findUser(state, 'lettore')!;
	Object.entries(shelf).forEach(([pathName, entry], index) => {
		const serie = findSerie(state, pathName);
		if (serie) state.library.push(makeRecord(reader, serie, entry, index));
	});
	// Adds older entries, so that the library has more than two pages.
	const luck = dice('shelf');
	const others = state.series
		.slice(60)
		.filter(({ show, digital, paper }) => show && (digital || paper));
	luck.some(others, 46).forEach((serie, index) => {
		const entry = randomEntry(serie, luck);
		state.library.push(makeRecord(reader, serie, entry, Object.keys(shelf).length + index));
	});
	for (const [pathName, { digital = [], paper = [] }] of Object.entries(wishes)) {
		wish(reader, findSerie(state, pathName)!, digital, paper);
	}

	for (const user of state.users.slice(1)) {
		if (user.username === 'nuovo') continue;
		const luck = dice(`library ${user.username}`);
		const series = luck
			.some(state.series.slice(0, 140), luck.between(4, 32))
			.filter(({ digital, paper }) => digital || paper);
		series.forEach((serie, index) => {
			const entry = randomEntry(serie, luck);
			state.library.push(makeRecord(user, serie, entry, index));
			if (index % 5) return;
			const next = readable(serie).slice(entry.bought, (entry.bought ?? 0) + 2);
			const numbers = next.map(({ number }) => number);
			wish(user, serie, numbers, entry.owned ? [entry.owned + 1] : []);
		});
	}

	seedAdvices(state);
	state.interests = ['la-panetteria-in-fondo-al-mare', 'capitan-ritardo', 'nonna-dinamite'].map(
		(pathName) => ({ userId: reader._id, topic: findSerie(state, pathName)!._id })
	);
}

const statuses: ReadingStatus[] = ['reading', 'completed', 'pause', 'planToRead', 'drop'];

function randomEntry(serie: Serie, luck: Dice): Entry {
	const { digital, paper, editions } = serie;
	const status = luck.pick(statuses);
	const onPaper = paper && (!digital || luck.chance(35));
	const printed = editions[0]?.volumes.length ?? 0;
	const last = Math.max(1, readable(serie).length);
	const number = status === 'completed' ? last : luck.between(1, last);
	return {
		status,
		format: [...(digital ? ['digital' as const] : []), ...(onPaper ? ['paper' as const] : [])],
		bought: digital && luck.chance(60) ? number : 0,
		owned: onPaper ? luck.between(1, printed) : 0,
		at: status === 'planToRead' ? undefined : page(number, 0, luck.between(1, 8))
	};
}

function makeRecord(user: User, serie: Serie, entry: Entry, index: number): LibraryRecord {
	const at = entry.at && reachable(serie, entry.at);
	const digital = serie.volumes.filter(({ number }) => number !== simulpubVolume);
	const edition = serie.editions[0];
	const owned = edition?.volumes.slice(0, entry.owned ?? 0) ?? [];
	// Volumes are purchased in pairs, three weeks apart.
	const dates = digital.map((_, pair) => daysFromNow(-9 * (index + 1) - 21 * pair));
	return {
		_id: idOf(`library ${user.username} ${serie.pathName}`),
		userId: user._id,
		pathName: serie.pathName,
		status: entry.status,
		format: entry.format ?? ['digital'],
		progress: at,
		lastRead: at,
		dateAdded: daysFromNow(-12 * (index + 1)),
		updatedAt: daysFromNow(-index * 1.7 - 0.1),
		purchased: digital
			.slice(0, entry.bought ?? 0)
			.map(({ number }, at) => ({ volume: number, date: dates[Math.floor(at / 2)]! })),
		paperEditions: owned.length
			? [
					{
						name: edition!.name,
						volumes: owned.map(({ number }, at) => ({
							number,
							status: at < owned.length / 2 ? 'read' : 'not_read'
						}))
					}
				]
			: [],
		bookmarks: entry.bookmarks ?? []
	};
}

/** Moves a reading position to a chapter that exists in the volume. */
function reachable(serie: Serie, at: Position): Position {
	const volume = serie.volumes.find(({ number }) => number === at.volume);
	const chapters = volume?.chapters ?? [];
	const chapter = chapters.find(({ number }) => number === at.chapter) ?? chapters.at(-1);
	if (!chapter) return page(1, 1, 0);
	return page(at.volume, chapter.number, Math.min(at.page, chapter.pages));
}

function seedAdvices(state: State): void {
	for (const serie of state.series.slice(0, 40)) {
		const luck = dice(`advices ${serie.pathName}`);
		if (luck.chance(15)) continue;
		const liked = luck.some(state.series.slice(0, 60), 6).filter((other) => other !== serie);
		for (const user of luck.some(state.users.slice(3), luck.between(2, 9))) {
			const seriesAdvised = luck.some(liked, luck.between(1, 3)).map(({ pathName }) => pathName);
			state.advices.push({ userId: user._id, pathName: serie.pathName, seriesAdvised });
		}
	}
	state.advices.push({
		userId: findUser(state, 'lettore')!._id,
		pathName: 'la-panetteria-in-fondo-al-mare',
		seriesAdvised: ['il-ramen-del-drago-stonato', 'lettere-a-una-balena']
	});
}
