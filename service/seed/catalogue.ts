/*
 * Builds the whole catalogue in the state from the specs. Tags, editors and authors come first
 * because makeSerie looks them up by name; charts and related series follow once all series exist.
 * Random choices come from dice seeded with texts such as the path name, so the same specs give
 * the same choices at every start, while dates are counted from today. The entries in `known`
 * override these choices for certain series.
 */
import type { Author, Character, Editor, Serie, SerieStatus, Tag } from '../catalogue/model.ts';
import { daysFromToday } from '../clock.ts';
import { idOf, type State } from '../state.ts';
import { dice, type Dice } from './dice.ts';
import { makeEditors } from './editors.ts';
import { slug } from './slug.ts';
import { makeSpecs, type SerieSpec } from './specs.ts';
import { makeTags } from './tags.ts';
import { makeEditions, makeVolumes, type VolumeTraits } from './volumes.ts';

/**
 * A field that is left out gets a random or default value in makeSerie. The fields of VolumeTraits
 * are also passed on to makeVolumes.
 */
interface Traits extends Partial<VolumeTraits> {
	digital?: boolean;
	paper?: boolean;
	subscription?: boolean;
	status?: SerieStatus;
	noCover?: boolean;
	hidden?: boolean;
}

/** Series with fixed properties, one for each case that the app's screens and tests need. */
const known: Record<string, Traits> = {
	'la-panetteria-in-fondo-al-mare': {
		subscription: false,
		simulpub: true,
		count: 6,
		next: 'preorder',
		offers: [2, 3],
		preview: false
	},
	'capitan-ritardo': { subscription: true, count: 5, preview: false, next: 'unpublished' },
	'il-robot-che-temeva-i-temporali': { subscription: true, count: 8, preview: true, paper: true },
	'un-estate-a-roccasalmastra': { subscription: false, count: 1, status: 'ended', preview: true },
	'club-di-nuoto-per-fantasmi': { subscription: true, simulpub: true, count: 4, preview: true },
	'nonna-dinamite': { subscription: false, count: 3, offers: [1, 2, 3], next: 'unreleased' },
	'la-spadaccina-miope': { subscription: false, count: 12, paper: true, status: 'ended' },
	'lettere-a-una-balena': { digital: false, paper: true, status: 'ongoing' },
	'quando-il-lago-gelo': { noCover: true, count: 1, paper: false },
	'l-ultima-partita-del-re-di-coppe': { digital: false, paper: false, status: 'announced' },
	'kitsune-and-associati': { subscription: true, count: 7, preview: false },
	'detective-sonnellino': { subscription: false, count: 2, preview: true },
	'il-sarto-delle-ombre': { digital: false, paper: true, status: 'not_in_italy' },
	'notte-fonda-a-settecani': { hidden: true },
	'le-mille-e-una-fermata': { subscription: true, count: 3, preview: false }
};

/**
 * Categories that aren't listed here get the style "comics".
 */
const pageStyles: Record<string, Serie['pageStyle']> = {
	Manga: 'manga',
	Webcomic: 'strip'
};

export function seedCatalogue(state: State): void {
	const specs = makeSpecs();
	state.tags = makeTags([...new Set(specs.flatMap((spec) => spec.subgenres))]);
	state.editors = makeEditors();
	// An author of several series is stored once. Sorting makes the order independent of the order
	// of the specs.
	state.authors = [...new Set(specs.flatMap((spec) => spec.authors))].sort().map((name) => ({
		_id: idOf(`author ${name}`),
		name,
		profileImage: `/images/avatars/${slug(name)}.webp`
	}));
	state.series = specs.map((spec) => makeSerie(spec, state));
	rank(state.series, 'popularity', 240);
	rank(state.series, 'ranking', 200);
	// The filter comes before the ranking, so series that aren't digital take up no position and
	// keep 0.
	rank(
		state.series.filter((serie) => serie.digital),
		'readingsPosition',
		150
	);
	// Needs the complete list, since a series can be related to one that comes later.
	for (const serie of state.series) serie.related = relatedTo(serie, state.series);
	// Pairs each spec with its series by index. This works because rank sorts a copy and leaves
	// `state.series` in the order of the specs.
	state.characters = specs.flatMap((spec, index) => makeCast(spec, state.series[index]!));
}

function makeSerie(spec: SerieSpec, state: State): Serie {
	const { pathName } = spec;
	// Each series has its own dice, so a change to one doesn't affect the others. Within a series,
	// an added, removed or moved draw shifts all later values.
	const luck = dice(`serie ${pathName}`);
	const traits = known[pathName] ?? {};
	// Each name must exist as a tag of the given type, since the result of the search isn't
	// checked.
	const tagged = (type: Tag['type'], names: string[]) =>
		names.map((name) => state.tags.find((tag) => tag.type === type && tag.name === name)!);
	const status =
		traits.status ?? (spec.written ? (luck.chance(75) ? 'ongoing' : 'ended') : statusOf(luck));
	// These are the statuses in which a series can be digital by default; a fixed `digital` trait
	// takes precedence over them.
	const sold = status === 'ongoing' || status === 'ended' || status === 'hiatus';
	const digital = traits.digital ?? (sold && (spec.written || luck.chance(92)));
	const paper = traits.paper ?? (status !== 'announced' && luck.chance(58));
	// Series of this publisher load by chapter, cost 0.49 per volume, can have free volumes and
	// are never part of the subscription.
	const partner = spec.editor === 'Mirovale';
	const age = luck.between(40, 5200);
	const created = spec.written ? luck.between(3, 900) : luck.between(8, 1600);
	const serie: Serie = {
		_id: idOf(`serie ${pathName}`),
		pathName,
		title: { it: spec.title, en: '', jp: '' },
		shortName: spec.title.length > 60 ? spec.title.split(' ').slice(0, 3).join(' ') : '',
		coverImage: traits.noCover ? '' : `/images/covers/${pathName}.webp`,
		landscapeImage: `/images/banners/${pathName}.webp`,
		logo: '',
		description: spec.plot,
		digital,
		paper,
		subscription: digital && !partner && (traits.subscription ?? luck.chance(38)),
		simulpub: digital && (traits.simulpub ?? false),
		status,
		popularity: 0,
		ranking: 0,
		readingsPosition: 0,
		category: tagged('category', [spec.category])[0]!,
		genres: tagged('genre', spec.genres),
		subgenres: tagged('subgenre', spec.subgenres),
		hiddengenres: hiddenGenres(spec, luck),
		authors: spec.authors.map((name, index) => ({
			author: state.authors.find((author) => author.name === name) as Author,
			role: index ? 'art' : spec.authors.length > 1 ? 'plot' : 'plot and art'
		})),
		editors: editorsOf(spec, state.editors, luck),
		startDate: daysFromToday(-age),
		endDate: status === 'ended' ? daysFromToday(-Math.floor(age / 3)) : undefined,
		createdAt: daysFromToday(-created),
		lastUpdate: daysFromToday(-luck.between(1, created)),
		loadMode: partner ? 'chapter' : 'volume',
		isComingSoon: status === 'announced',
		newVolumes: [],
		show: !traits.hidden,
		volumes: [],
		editions: [],
		otherMedia: [],
		related: [],
		officialGroup: {
			_id: idOf(`group ${pathName}`),
			title: spec.title,
			official: true,
			seriesDiscussion: { _id: idOf(`board ${pathName}`) }
		},
		pageStyle: pageStyles[spec.category] ?? 'comics'
	};

	// The same count is used for the digital volumes and the paper editions.
	const count = traits.count ?? (partner ? luck.between(8, 24) : luck.between(1, 9));
	const preorder = status === 'ongoing' && luck.chance(14) ? 'preorder' : undefined;
	if (digital) {
		// The traits are spread last, so that fixed values replace the random ones above. The
		// draws still take place, which keeps the later values of the series the same with or
		// without a trait.
		serie.volumes = makeVolumes(serie, {
			count,
			price: partner ? 0.49 : luck.pick([3.99, 4.35, 4.99, 5.9, 6.5, 7.99]),
			offers: luck.chance(12) ? [1, 2] : [],
			next: preorder,
			preview: luck.chance(45),
			free: partner && luck.chance(50),
			simulpub: serie.simulpub,
			...traits
		});
		// The volume marked as new is the one whose number equals the count.
		serie.newVolumes = status === 'ongoing' && luck.chance(35) ? [count] : [];
	}
	if (paper) serie.editions = makeEditions(pathName, count);
	if (spec.written && luck.chance(35)) serie.otherMedia = adaptations(serie, luck);
	return serie;
}

function statusOf(luck: Dice): SerieStatus {
	// The shares add up to 100, so that each value from 0 to 99 falls into one of them.
	const shares: [SerieStatus, number][] = [
		['ongoing', 48],
		['ended', 30],
		['hiatus', 6],
		['announced', 5],
		['not_in_italy', 4],
		['not_available', 4],
		['dropped', 3]
	];
	let rest = luck.between(0, 99);
	// Subtracts the shares until the rest is negative. For 80, the rest becomes 32, then 2, then
	// -4, which gives "hiatus". The highest value, 99, ends at -1 with "dropped", so a share is
	// always found.
	return shares.find(([, share]) => (rest -= share) < 0)![0];
}

function hiddenGenres(spec: SerieSpec, luck: Dice): string[] {
	// relatedTo gives this name a high weight, which links the series of the saga to each other.
	const names = /kessandra/i.test(spec.title) ? ['Kessandra'] : [];
	if (spec.written && luck.chance(30)) names.push('Per iniziare');
	if (luck.chance(12)) names.push('Letture brevi');
	if (luck.chance(8)) names.push('Premiati');
	return names;
}

/** Some series also have a former publisher; the present one has the role "current". */
function editorsOf(spec: SerieSpec, editors: Editor[], luck: Dice): Serie['editors'] {
	const current = { editor: editors.find(({ name }) => name === spec.editor)!, role: 'current' };
	// For Mirovale the method returns before the draw, so these series use one random value less.
	if (spec.editor === 'Mirovale' || !luck.chance(6)) return [current];
	const former = luck.pick(
		editors.filter(({ name }) => name !== spec.editor && name !== 'Mirovale')
	);
	return [{ editor: former, role: 'past' }, current];
}

function adaptations(serie: Serie, luck: Dice): Serie['otherMedia'] {
	const forms = [
		['anime', `${serie.title.it}: la serie animata`],
		['film', `${serie.title.it}: il film`],
		['serieTv', `${serie.title.it}: la serie`]
	] as const;
	// `some` picks different forms, so a series has each type at most once and the IDs made from
	// the type don't clash.
	return luck.some(forms, luck.between(1, 3)).map(([type, title]) => ({
		_id: idOf(`${type} ${serie.pathName}`),
		type,
		title,
		coverImage: `/images/covers/${serie.pathName}/0-${type}.webp`,
		dateLaunch: daysFromToday(luck.between(-900, 200))
	}));
}

/**
 * Assigns chart positions from 1; series beyond `length` get 0. The hand-written series at the start of
 * the catalogue rank higher.
 */
function rank(
	series: Serie[],
	chart: 'popularity' | 'ranking' | 'readingsPosition',
	length: number
): void {
	// Fewer points mean a better position. The first 60 series get from 0 to 60 points, the others
	// from 30 to 330. With a draw of 0.5, an early series has 30 and a later one 180; with 0.05,
	// the later one has 45 and can still overtake some early ones. The chart's name is part of the
	// seed, so the charts differ.
	const points = (serie: Serie, index: number) =>
		dice(`${chart} ${serie.pathName}`).next() * (index < 60 ? 60 : 300) + (index < 60 ? 0 : 30);
	series
		.map((serie, index) => ({ serie, points: points(serie, index) }))
		.sort((a, b) => a.points - b.points)
		.slice(0, length)
		.forEach(({ serie }, index) => (serie[chart] = index + 1));
}

/**
 * Weighs what two series have in common: 2 for each genre, 1 for each subgenre, 1 for the category
 * and 9 for the shared saga. One genre and the category give 3, which is too little; one more
 * subgenre gives 4, which is enough. Tags are compared by identity, which works because all series
 * take them from `state.tags`.
 */
function relatedTo(serie: Serie, series: Serie[]): string[] {
	const shared = (other: Serie) =>
		other.genres.filter((genre) => serie.genres.includes(genre)).length * 2 +
		other.subgenres.filter((subgenre) => serie.subgenres.includes(subgenre)).length +
		Number(other.category === serie.category) +
		other.hiddengenres.filter((name) => name === 'Kessandra' && serie.hiddengenres.includes(name))
			.length *
			9;
	// Hidden series are never suggested, though they get suggestions themselves. As the list is
	// cut to eight, a series can name another that doesn't name it in return.
	return series
		.filter((other) => other !== serie && other.show && shared(other) > 3)
		.sort((a, b) => shared(b) - shared(a))
		.slice(0, 8)
		.map((other) => other.pathName);
}

/**
 * The ID contains the path name, so characters with the same name in two series stay separate.
 */
function makeCast(spec: SerieSpec, serie: Serie): Character[] {
	const { _id, pathName, title } = serie;
	return spec.cast.map((name) => ({
		_id: idOf(`character ${pathName} ${name}`),
		name,
		profileImage: `/images/characters/${pathName}/${slug(name)}.webp`,
		series: [{ _id, pathName, title }]
	}));
}
