import type { Serie } from '../catalogue/model.ts';
import { daysFromNow } from '../clock.ts';
import type { Playlist } from '../social/model.ts';
import { findUser, idOf, type State } from '../state.ts';
import { dice } from './dice.ts';

/**
 * Themes for playlists by Vorlan and by users; a series belongs to a theme if its texts match `words`.
 */
const themes: [title: string, text: string, words: RegExp][] = [
	['Da leggere sotto le coperte', 'Torcia consigliata, biscotti obbligatori.', /notte|horror/i],
	['Draghi simpatici', 'Sputano fuoco, ma solo se serve.', /drag[oh]|fantasy/i],
	['Si piange (tanto)', 'Fazzoletti non inclusi.', /drammatico/i],
	['Finiti in una sera', 'Un volume, un tè, buonanotte.', /graphic novel/i],
	['Cuochi e pentole', 'Non leggere a stomaco vuoto.', /cucina|cuoco|tavola|ramen|forno/i],
	['Robot con un cuore', 'Bulloni e sentimenti.', /robot|android|mecha|macchin|cyberpunk/i],
	['Detective stanchi', 'Il caso è chiuso, il caffè è freddo.', /poliziesco|giallo/i],
	[
		'Mare, mare, mare',
		'Storie con la sabbia tra le pagine.',
		/\bmar[ei]\b|marea|pirat|traghett|isola/i
	],
	['Per chi dice di non leggere fumetti', 'Provaci adesso.', /vita quotidiana|storico/i],
	['Amori a rilento', 'Centoventi capitoli per tenersi per mano.', /romantico/i],
	['Nonne invincibili', 'Mai sottovalutare un uncinetto.', /nonn[ae]|vedov|famiglia|pensione/i],
	['Spazio profondo', 'Astronavi, silenzi e pomodori.', /spazi|stell|lunar|comet/i],
	['Ridere in treno', 'Attenzione agli sguardi dei vicini.', /umoristico|commedia/i],
	['Fantasmi gentili', 'Bussano prima di entrare.', /fantasm|soprannaturale|vampir/i]
];

/** All texts of a series in which the words of a playlist's theme are searched. */
const searchableText = ({ title, description, category, genres, subgenres }: Serie) =>
	[title.it, description, ...[category, ...genres, ...subgenres].map(({ name }) => name)].join(' ');

const inGenre =
	(...names: string[]) =>
	({ genres }: Serie) =>
		genres.some(({ name }) => names.includes(name));

/** Playlists of publishers: alternative titles, description, and the condition for their series. */
const shelves: [titles: string[], text: string, holds: (serie: Serie) => boolean][] = [
	[
		['Il meglio di casa', 'I nostri preferiti', 'Da dove cominciare', 'Il nostro orgoglio'],
		'Scelto dalla redazione, dopo una lunga litigata.',
		() => true
	],
	[
		['Finite, complete, tue', 'Tutte d’un fiato', 'Fino all’ultima pagina', 'Senza aspettare'],
		'Niente attese: l’ultimo volume c’è già.',
		(one) => one.status === 'ended'
	],
	[
		['Da sfogliare sul divano', 'Profumo di carta', 'Da tenere in mano'],
		'Solo cartaceo, con il profumo incluso.',
		(one) => one.paper
	],
	[
		['Compresi nell’abbonamento', 'Dentro l’abbonamento', 'Con l’abbonamento è meglio'],
		'Leggi subito, poi ci racconti.',
		(one) => one.subscription
	],
	[
		['Un volume e via', 'Storie da una sera', 'Brevi ma intense', 'Il tempo di un tè'],
		'Storie che stanno in una tasca e in una sera.',
		(one) => one.volumes.length === 1
	],
	[
		[
			'Cantieri aperti',
			'Lavori in corso',
			'Il finale può attendere',
			'Una settimana dopo l’altra',
			'Continua…'
		],
		'Serie in corso: il finale non lo sappiamo nemmeno noi.',
		(one) => one.status === 'ongoing'
	],
	[
		['Lacrime garantite', 'Un nodo in gola', 'Piangere fa bene'],
		'Fazzoletti a parte.',
		inGenre('Drammatico', 'Romantico')
	],
	[
		['Si ride piano', 'Ridere sotto i baffi', 'Battute a raffica', 'Che ridere'],
		'Per biblioteche e sale d’attesa.',
		inGenre('Umoristico', 'Commedia')
	],
	[
		['Luci accese, per favore', 'Brividi di casa', 'Chi c’è là fuori?', 'Rumori in soffitta'],
		'Da leggere prima del tramonto.',
		inGenre('Horror', 'Mistero', 'Thriller')
	],
	[
		[
			'Altri mondi',
			'Fuori dalle mappe',
			'Oltre lo specchio',
			'Porte su altrove',
			'Qui finisce la Terra',
			'Dove nascono i draghi'
		],
		'Bagaglio a mano e un po’ di incoscienza.',
		inGenre('Fantasy', 'Fantascienza')
	],
	[
		['Cuori che corrono', 'Col fiato corto', 'Ultimo minuto', 'Tutti in campo'],
		'Scarpe allacciate, si parte.',
		inGenre('Sportivo', 'Azione', 'Avventura')
	],
	[
		['Presi dalla vita', 'Gente come noi', 'Il piano di sopra'],
		'Cucine, tram, cugini.',
		inGenre('Vita quotidiana')
	],
	[
		['Quando c’erano i cavalli', 'Polvere e stivali', 'Prima dell’elettricità', 'Nonni da giovani'],
		'Storie con la polvere addosso.',
		inGenre('Storico', 'Western')
	],
	[
		['Scelti dai librai', 'Il consiglio del libraio', 'Da dietro il bancone', 'Provati in negozio'],
		'Hanno votato in dodici, ha vinto chi urlava di più.',
		(one) => one.ranking > 0
	]
];

export function seedPlaylists(state: State): void {
	const add = (
		title: string,
		description: string,
		createdBy: Playlist['createdBy'],
		options: { isPublic?: boolean; series?: Serie[]; cover?: boolean } = {}
	) => {
		const luck = dice(`playlist ${title} ${createdBy.entityId}`);
		const _id = idOf(`playlist ${title} ${createdBy.entityId}`);
		const { isPublic = true, cover = luck.chance(70) } = options;
		const { series = luck.some(state.series.slice(0, 90), luck.between(4, 26)) } = options;
		state.playlists.push({
			_id,
			title,
			description,
			image: cover || isPublic ? `/images/banners/playlist-${_id.slice(0, 6)}.webp` : '',
			isPublic,
			createdAt: daysFromNow(-state.playlists.length * 3 - 1),
			createdBy,
			series: series.map(({ pathName }) => pathName),
			followers: isPublic
				? luck.some(state.users.slice(3), luck.between(0, 9)).map((u) => u._id)
				: []
		});
	};
	const addTheme = (theme: (typeof themes)[number], suffix: string, by: Playlist['createdBy']) => {
		const [title, text, words] = theme;
		const fitting = state.series.filter((serie) => serie.show && words.test(searchableText(serie)));
		const luck = dice(`theme ${title} ${suffix} ${by.entityId}`);
		const count = luck.between(5, 26);
		// Prefers the start of the catalogue, which contains the best-known series.
		const series = luck.some(fitting.slice(0, count + 5), count);
		add(title + suffix, text, by, { series });
	};
	const vorlan = { entityKind: 'Vorlan', entityId: 'vorlan' } as const;
	for (const season of ['', " d'inverno", " d'estate"]) {
		for (const theme of themes) addTheme(theme, season, vorlan);
	}
	add('Presto qui', 'La stiamo ancora riempiendo.', vorlan, { series: [] });
	for (const editor of state.editors) {
		const series = state.series.filter((serie) => serie.editors.at(-1)!.editor === editor);
		const by = { entityKind: 'Editor', entityId: editor._id } as const;
		const luck = dice(`shelves ${editor.name}`);
		// The largest publisher gets all playlists, so that they fill more than one page.
		const own = series.length > 30 ? shelves : luck.some(shelves, luck.between(2, 4));
		for (const [titles, text, holds] of own) {
			const held = series.filter(holds).slice(0, 14);
			const others = state.playlists.filter(({ title }) => titles.includes(title)).length;
			if (held.length) add(titles[others % titles.length]!, text, by, { series: held });
		}
	}
	const first = { entityKind: 'Editor', entityId: state.editors[0]!._id } as const;
	add('In arrivo in autunno', 'Stiamo ancora correggendo le bozze.', first, { series: [] });
	const gone = { entityKind: 'User', entityId: idOf('user gone') } as const;
	add('Lasciata sul tavolo', 'Chi l’ha fatta non è più qui. Le storie sì.', gone);
	const mine = { entityKind: 'User', entityId: findUser(state, 'lettore')!._id } as const;
	add('Comfort comics', 'Quando piove dentro.', mine, { cover: true });
	add('Da regalare a Natale', 'Non ditelo a Marta.', mine, { isPublic: false });
	add('Un giorno, forse', '', mine, { series: [], isPublic: false, cover: false });
	for (const user of state.users.slice(3, 20)) {
		const by = { entityKind: 'User', entityId: user._id } as const;
		addTheme(dice(user.username).pick(themes), ', secondo me', by);
	}
	for (const playlist of state.playlists.slice(0, 3)) playlist.followers.push(mine.entityId);
}
