import { dice } from './dice.ts';
import { aims, firstNames, heroes, lastNames, places, things } from './fragments.ts';
import { slug } from './slug.ts';
import { kessandraSeries, writtenSeries, type WrittenSerie } from './written-series.ts';

export interface SerieSpec extends WrittenSerie {
	pathName: string;
	authors: string[];
	/** Whether the series is written by hand instead of generated from fragments. */
	written: boolean;
}

const total = 300;

const shares: [category: string, share: number, editors: string[]][] = [
	['Manga', 34, ['Hoshimori', 'Kawabune', 'Sassofono Blu']],
	['Comics', 20, ['Tuonoblu', 'Casa Lanterna', 'Officina Tredicilune']],
	['Italiano', 13, ['Torre Obliqua', 'Ponte di Sale', 'Lupo e Mirtillo', 'Caffè Notturno']],
	['Webcomic', 11, ['Mirovale']],
	['Manhwa', 8, ['Zenzero Fumetti']],
	['Graphic Novel', 7, ['Il Pesce Astronomo', 'Ponte di Sale', 'Caffè Notturno']],
	['Manhua', 4, ["Vento d'Ardesia"]],
	['Girandola', 3, ['Girandola Editore']]
];

/** Small publishers by category, with a few series each. */
const smallPresses: Record<string, string[]> = {
	Manga: ['Kumonoko', 'Yorunami', 'Nove Gatti'],
	Comics: ['Lampione Spento', 'Calabrone Zoppo'],
	Italiano: ['Pianterreno Interno 2', 'Mezzogiorno e un Quarto', 'Sottobosco Edizioni'],
	Manhwa: ['Tigre di Farina'],
	'Graphic Novel': ['Dodici Zattere', 'Sabato Lungo', 'Stampatello Minuscolo']
};

const subgenres: Record<string, string[]> = {
	Manga: ['Shonen', 'Seinen', 'Shojo', 'Josei', 'Isekai', 'Scolastico'],
	Comics: ['Supereroi', 'Noir', 'Steampunk', 'Spazio', 'Pirati'],
	Italiano: ['Paese', 'Famiglia', 'Giallo', 'Amicizia'],
	Webcomic: ['Slice of life', 'Colleghi', 'Fantasy urbano', 'Città'],
	Manhwa: ['Corte', 'Magia', 'Isekai', 'Cyberpunk'],
	'Graphic Novel': ['Ricordi', 'Famiglia', 'Viaggi', 'Gotico'],
	Manhua: ['Arti marziali', 'Mitologia', 'Corte'],
	Girandola: ['Animali', 'Amicizia', 'Natura']
};

function categoryOf(percent: number) {
	let rest = percent;
	return shares.find(([, share]) => (rest -= share) < 0) ?? shares[0]!;
}

/** Returns the series of the catalogue: those written by hand, and others generated from fragments. */
export function makeSpecs(): SerieSpec[] {
	const specs: SerieSpec[] = [];
	const taken = new Set<string>();
	const add = (serie: WrittenSerie, written: boolean) => {
		const pathName = slug(serie.title);
		if (taken.has(pathName)) return;
		taken.add(pathName);
		specs.push({ ...serie, pathName, authors: authorsOf(pathName), written });
	};
	for (const serie of writtenSeries) add(serie, true);
	for (let turn = 0; specs.length < total; turn++) add(combined(turn), false);
	for (const serie of kessandraSeries) add(serie, true);
	return specs;
}

function authorsOf(pathName: string): string[] {
	const luck = dice(`authors ${pathName}`);
	const author = () => {
		const last = luck.between(0, lastNames.length - 1);
		const eastern = last >= 18;
		const first = eastern ? firstNames.slice(18) : firstNames.slice(0, 18);
		return `${first[(last * 5 + luck.between(0, 2)) % first.length]} ${lastNames[last]}`;
	};
	return [...new Set(luck.chance(55) ? [author()] : [author(), author()])];
}

function publisherOf(turn: number, category: string, usual: string): string {
	const luck = dice(`publisher ${turn}`);
	const small = smallPresses[category];
	return small && luck.chance(18) ? luck.pick(small) : usual;
}

function combined(turn: number): WrittenSerie {
	const luck = dice(`serie ${turn}`);
	const [heroTitle, hero, heroGenre] = heroes[turn % heroes.length]!;
	const [place, where] = places[(turn * 7 + Math.floor(turn / 29)) % places.length]!;
	const [thingTitle, thing, twist, thingGenre] =
		things[(turn * 11 + Math.floor(turn / 31)) % things.length]!;
	const [category, , editors] = categoryOf(luck.between(0, 99));
	const titles = [
		`${heroTitle} e ${thing}`,
		`${thingTitle} di ${place}`,
		`${heroTitle} di ${place}`,
		thingTitle,
		`Cronache di ${place}`,
		`${place}, ultimo piano`,
		`Notte fonda ${/^a/i.test(place) ? 'ad' : 'a'} ${place}`
	];
	return {
		title: titles[(turn + Math.floor(turn / 7)) % titles.length]!,
		category,
		genres: [...new Set([thingGenre, heroGenre])],
		subgenres: luck.some(subgenres[category]!, luck.between(1, 2)),
		editor: publisherOf(turn, category, luck.pick(editors)),
		cast: [],
		plot: `${hero} ${luck.pick(aims)} ${where}. ${twist}`
	};
}
