import type { CalendarEvent } from '../model.ts';

interface Happening extends Pick<
	CalendarEvent,
	'type' | 'title' | 'description' | 'location' | 'link'
> {
	/** Days of the event, counted from today. The calendar only displays one month at a time. */
	days: number[];
	/** Such as "18:00-23:30"; undefined for all-day events. */
	hours?: string;
	/** File name of the banner. The stand-in service draws the picture from this name. */
	pictures: string;
	/** Number of series that are linked to the event. */
	series?: number;
	/** Kind of adaptation that the event announces. */
	medium?: 'film' | 'anime' | 'serietv';
}

const link = 'https://vorlan.example/eventi';

export const happenings: Happening[] = [
	{
		type: 'event',
		title: 'Fiera del fumetto di Roccasalmastra',
		description:
			'Due giorni di incontri, autoproduzioni e focaccia. Al padiglione B si disegna dal vivo: portate un foglio e un po’ di pazienza.',
		location: 'Ex mercato ittico, Roccasalmastra',
		link,
		days: [3, 4],
		pictures: 'fiera-roccasalmastra'
	},
	{
		type: 'event',
		title: 'Notte bianca dei lettori',
		description:
			'Librerie e fumetterie aperte fino a tardi, letture a voce alta e tè caldo. L’ultimo che si addormenta vince un segnalibro.',
		location: 'Centro storico, Borgo Lampione',
		link,
		days: [9],
		hours: '20:30-02:00',
		pictures: 'notte-bianca'
	},
	{
		type: 'exhibition',
		title: 'Inchiostro e sale: cento tavole originali',
		description:
			'Le tavole che hanno fatto il mare a fumetti, dalle matite agli ultimi colori. Visita guidata ogni sabato alle 16.',
		location: 'Museo del Porto, Porto Fuliggine',
		link,
		days: [-6, -5, 1, 2, 8, 15, 22],
		hours: '10:00-19:00',
		pictures: 'inchiostro-e-sale',
		series: 1
	},
	{
		type: 'announcement',
		title: 'Tre nuove serie in arrivo',
		description:
			'Una saga di mare, una storia d’amore in ascensore e un giallo con troppi gatti: ecco cosa leggeremo dalla prossima stagione.',
		location: '',
		link,
		days: [0],
		pictures: 'tre-nuove-serie',
		series: 3
	},
	{
		type: 'adaptation',
		title: 'Primo trailer della serie animata',
		description: '',
		location: '',
		link,
		days: [0],
		pictures: 'primo-trailer',
		series: 1,
		medium: 'anime'
	},
	{
		type: 'event',
		title: 'Firmacopie con merenda',
		description: 'Due autrici, una pila di volumi e una torta grande. Prenotazione consigliata.',
		location: 'Fumetteria La Nuvola Bassa, Valdicarta',
		link,
		days: [12],
		hours: '16:00-18:30',
		pictures: 'firmacopie',
		series: 1
	},
	{
		type: 'announcement',
		title: 'Torna una serie che aspettavate',
		description: 'Dopo due anni di pausa ricominciano i capitoli. Sì, quella.',
		location: '',
		link: '',
		days: [-2],
		pictures: 'ritorno',
		series: 1
	},
	{
		type: 'event',
		title: 'Laboratorio: il mio primo fumetto',
		description: 'Quattro vignette, una matita, zero ansia. Dai 7 ai 99 anni.',
		location: 'Biblioteca comunale, Castel Retino',
		link,
		days: [19, 26, 33],
		hours: '17:00-18:30',
		pictures: 'laboratorio'
	},
	{
		type: 'exhibition',
		title: 'Mostri gentili',
		description:
			'Trenta creature che vorreste come vicini di casa, disegnate da trenta mani diverse.',
		location: 'Serra dei Giardini, Montevetro',
		link,
		days: [40, 41, 47, 48],
		hours: '09:30-18:00',
		pictures: 'mostri-gentili',
		series: 2
	},
	{
		type: 'event',
		title: 'Maratona di lettura in streaming',
		description: 'Dodici ore, dodici volumi, dodici tazze di caffè.',
		location: 'Online',
		link,
		days: [-20],
		hours: '10:00-22:00',
		pictures: 'maratona'
	},
	{
		type: 'event',
		title: 'Festival delle vignette in salita',
		description: 'Mostre lungo i gradini del paese: in cima c’è il premio, e un panorama.',
		location: 'Scalinata di San Retino',
		link,
		days: [74, 75, 76],
		pictures: 'vignette-in-salita'
	},
	{
		type: 'event',
		title: 'Scambio di doppioni in piazza',
		description: 'Porta i volumi che hai due volte, torna con quelli che ti mancano.',
		location: '',
		// Text instead of a URL, to test how the app displays such links.
		link: 'chiedere a Gino, banco dei libri',
		days: [5],
		hours: '09:00-13:00',
		pictures: 'scambio-di-doppioni'
	}
];
