/*
 * Builds a sample season from the tables of challenges and prizes and stores it in state.season,
 * replacing what was there. The stage sets how many days ago the season began, and dates are then
 * counted in days from today. For the stages "running" and "ended", the user "lettore" is also
 * entered as a player with points, claimed rewards and partial progress, so that user must exist
 * by then.
 */
import { italianTime } from '../clock.ts';
import { findUser, idOf, type State } from '../state.ts';
import type { Challenge, Reward } from './model.ts';

/**
 * The season lasts 56 days. The stage "ended" starts it 58 days ago, so its last day is -58 + 56 -
 * 1 = -3, recent enough for the summary to be available.
 */
const weeks = 8;

/** Number of days since the season's start, for each stage that tests can set. */
const begunIn = { coming: -2, offered: 17, running: 17, ended: weeks * 7 + 2 };

export type SeasonStage = keyof typeof begunIn;

/**
 * kind becomes the first part of the challenge's code. The unit of target depends on it: pages for
 * the reading kinds, seconds for readingTime, where 900 means 15 minutes.
 */
type Written = [kind: string, name: string, target: number, description?: string];

const daily: Written[] = [
	['readingDay', 'Leggi 20 pagine', 20, 'Contano le pagine di qualsiasi serie.'],
	['vote', 'Vota una serie', 1],
	[
		'readingTime',
		'Leggi per 15 minuti',
		900,
		'Il tempo passato nel lettore, a pagine ferme o volanti.'
	],
	['reviewReact', 'Reagisci a 3 recensioni', 3],
	['viewSerie', 'Apri 5 schede', 5, 'Curiosa tra le serie: basta aprire la scheda.'],
	['comments', 'Lascia un commento', 1]
];

/**
 * The order matters, as each pair of rows starts in the same week and 16 rows fill the 8 weeks. A
 * row inserted in the middle delays the later ones, and a ninth pair would get a length of 0 days.
 */
const weekly: Written[] = [
	['readingWeek', 'Leggi 150 pagine', 150, 'Contano le pagine di qualsiasi serie.'],
	['visitRankings', 'Guarda le classifiche', 1],
	['followPlaylist', 'Segui 2 playlist', 2],
	['readingTime', 'Leggi per 2 ore', 7200, 'Il tempo passato nel lettore durante la settimana.'],
	['interest', 'Segui 3 serie', 3],
	['advSearch', 'Cerca 5 serie', 5, 'Scrivi un titolo nella ricerca.'],
	['recommend', 'Consiglia una serie simile', 1],
	['review', 'Scrivi una recensione', 1],
	['status', 'Aggiorna lo stato di 3 serie', 3],
	['addToCart', 'Metti 2 serie nel carrello', 2],
	['addPaper', 'Aggiungi i tuoi volumi cartacei', 1],
	[
		'useAvailabilityFilter',
		'Filtra per disponibilità',
		1,
		'Nella ricerca, scegli solo digitale o solo cartaceo.'
	],
	['updateSettings', 'Prova le impostazioni del lettore', 1],
	['comments', 'Partecipa con 5 commenti', 5],
	['vote', 'Vota 5 serie', 5],
	['readingWeek', 'Leggi 300 pagine', 300, 'L’ultimo sforzo: contano tutte le serie.']
];

const seasonal: Written[] = [
	['readingSeason', 'Leggi 2000 pagine', 2000, 'Hai tutta la stagione: un po’ al giorno e ci sei.'],
	['inviteFriend', 'Invita un amico', 1],
	['purchase', 'Compra 5 volumi', 5, 'Contano i volumi per te e quelli regalati.'],
	['redeemCoupon', 'Riscatta un codice', 1]
];

/**
 * A row without a third element has no premium reward. quantity means coins for "coins" and
 * percent for "coupon".
 */
const prizes: [xp: number, free: Partial<Reward>, premium?: Partial<Reward>][] = [
	[100, { prize: 'coins', quantity: 50 }, { prize: 'coins', quantity: 100 }],
	[250, { prize: 'coupon', quantity: 10 }, { prize: 'coins', quantity: 200 }],
	[400, { prize: 'coins', quantity: 100 }, { prize: 'coupon', quantity: 20 }],
	[600, { prize: 'volume', volume: { pathName: 'capitan-ritardo', number: 2 } }],
	[850, { prize: 'coins', quantity: 100 }, { prize: 'coins', quantity: 200 }],
	[1150, { prize: 'coupon', quantity: 20 }, { prize: 'coupon', quantity: 50 }],
	[1500, { prize: 'volume', volume: { pathName: 'club-di-nuoto-per-fantasmi', number: 1 } }],
	[2000, { prize: 'coins', quantity: 200 }, { prize: 'coins', quantity: 500 }]
];

/** The stage "offered" is a running season that no user has joined yet. */
export function seedSeason(state: State, stage: SeasonStage = 'running'): void {
	const begun = begunIn[stage];
	// The last day counts in full, hence the - 1: dates(8, 4) runs from day 8 at 00:00 to day 11
	// at 23:59.
	const dates = (from: number, days: number) => ({
		startDate: italianTime(from, '00:00'),
		endDate: italianTime(from + days - 1, '23:59')
	});
	const challenge = (
		[kind, name, target, description = '']: Written,
		duration: Challenge['duration'],
		from: number,
		days: number
	): Challenge => {
		// from + begun is the day counted from the season's start, so challenges of the second
		// week get "week7" at every stage, whatever today's date is.
		const suffix = `${duration}${from + begun}`;
		const _id = idOf(`challenge ${kind} ${suffix} ${name}`);
		return {
			_id,
			code: `${kind}#${suffix}`,
			name,
			description,
			duration,
			target,
			...dates(from, days)
		};
	};
	const reward = (key: string, more: Partial<Reward>): Reward => ({
		_id: idOf(`reward ${key}`),
		premium: false,
		prize: 'coins',
		...more
	});

	// Each row gives its free reward first and then the premium one, if there is any, both at the
	// same number of points.
	const rewards = prizes.flatMap(([xpRequired, free, premium]) => [
		reward(`${xpRequired} free`, { xpRequired, ...free }),
		...(premium ? [reward(`${xpRequired} premium`, { xpRequired, premium: true, ...premium })] : [])
	]);
	// Daily challenges cover 14 days from today, three a day in turn: day 0 takes rows 0 to 2, day
	// 1 rows 3 to 5, and day 2 starts over. Weekly ones begin in pairs but all stay open until the
	// season ends: with begun = 17, index 2 starts on day 7 - 17 = -10 and lasts 49 days.
	const challenges = [
		...Array.from({ length: 14 }, (_, from) =>
			[0, 1, 2].map((place) => challenge(daily[(from * 3 + place) % daily.length]!, 'day', from, 1))
		).flat(),
		...weekly.map((one, index) =>
			challenge(one, 'week', Math.floor(index / 2) * 7 - begun, 7 * (weeks - Math.floor(index / 2)))
		),
		...seasonal.map((one) => challenge(one, 'season', -begun, weeks * 7))
	];
	const marathon: Written[] = [
		['readingDay', 'Maratona: 100 pagine', 100, 'Contano solo le pagine lette durante l’evento.'],
		['comments', 'Maratona: 3 commenti', 3]
	];
	const duel: Written[] = [['review', 'Duello di recensioni', 2]];

	// The special reward and the events are dated from today, not from the season's start, so at
	// every stage one event is under way and the other begins in 8 days. The special reward has no
	// xpRequired, so its dates decide when it can be claimed.
	state.season = {
		name: 'Merende spaziali',
		...dates(-begun, weeks * 7),
		rewards,
		specialRewards: [reward('special', { quantity: 500, ...dates(-1, 5) })],
		challenges,
		events: [
			{
				title: 'Maratona del fine settimana',
				description: 'Ogni sfida completata vale VovUrid, non punti.',
				quantity: 100,
				...dates(-1, 6),
				challenges: marathon.map((one) => challenge(one, 'day', -1, 6))
			},
			{
				title: 'Duello di penne',
				description: 'Due recensioni, cento parole e un po’ di coraggio.',
				quantity: 50,
				...dates(8, 4),
				challenges: duel.map((one) => challenge(one, 'week', 8, 4))
			}
		],
		players: []
	};

	if (stage === 'coming' || stage === 'offered') return;
	// Gives progress to the weekly and seasonal challenges that have begun, with shares repeating
	// every four: the first gets 150 of 150 pages, the second floor(1 * 0.6) = 0, the third
	// floor(2 * 0.3) = 0 and the fourth all 7200 seconds. Comparing dates as text relies on
	// italianTime giving strings that sort by time.
	const progress = Object.fromEntries(
		challenges
			.filter(
				({ duration, startDate }) => duration !== 'day' && startDate <= italianTime(0, '00:00')
			)
			.map(({ _id, target }, index) => [_id, Math.floor(target * [1, 0.6, 0.3, 1][index % 4]!)])
	);
	// 470 points pass the steps at 100, 250 and 400, but only the first two free rewards are
	// claimed, so the one at 400 is still open.
	state.season.players = [
		{
			userId: findUser(state, 'lettore')!._id,
			xp: 470,
			claimed: rewards
				.filter(({ premium }) => !premium)
				.slice(0, 2)
				.map(({ _id }) => _id),
			progress
		}
	];
}
