/*
 * Builds a table of notifications for one demo user and writes it to `state.notifications`. Small
 * helpers look up people, series and covers in the state, so users, series, discussions, reviews
 * and threads must exist before this runs. `replyNews` also changes the state: it shifts the dates
 * of threads so that a message and the notification about it have the same age. The last loop
 * turns the rows into records.
 */
import { daysFromNow } from '../clock.ts';
import { findSerie, findUser, idOf, type State } from '../state.ts';
import { giftId } from '../shop/seed-payments.ts';
import type { Thread } from './model.ts';
import { threadLink } from './reactions.ts';

/**
 * One row of the table below. Rows without `data` get an empty object when they are stored.
 */
type News = [
	hoursAgo: number,
	kind: string,
	title: string,
	text: string,
	data?: Record<string, unknown>
];

/**
 * Older notifications count as read: the one from 30 hours ago is still unread, the one from 44
 * hours ago isn't.
 */
const unreadHours = 40;
/**
 * Hours in a day, since ages are given in hours. Dividing by it gives the days that `daysFromNow`
 * expects.
 */
const day = 24;

/** Creates a notification of every kind for the demo user "lettore", with links to existing records. */
export function seedNotifications(state: State): void {
	const reader = findUser(state, 'lettore')!;
	// Throws if the user doesn't exist, so a misspelt name stops the seeding at once.
	const person = (name: string) => {
		const { username, profileImage } = findUser(state, name)!;
		return { username, profileImage };
	};
	// Unlike `person`, this tolerates an unknown series and returns an empty cover and no title.
	const serie = (pathName: string) => {
		const { coverImage = '', title } = findSerie(state, pathName) ?? {};
		return { pathName, coverImage, title };
	};
	// Returns fewer covers if the series has fewer volumes, and none if the series is unknown.
	const covers = (pathName: string, count: number) =>
		(findSerie(state, pathName)?.volumes ?? [])
			.slice(0, count)
			.map(({ number, coverImage }) => ({ number, coverImage }));
	/** Returns the notification of the last reply that matches. Moves this and later replies to its time. */
	const replyNews = (
		hoursAgo: number,
		kind: string,
		text: string,
		holds: (one: Thread) => boolean
	): News => {
		// Takes the last match in the order of the array, not by date, and throws if nothing
		// matches.
		const { _id, userId, thread, createdAt } = state.threads.findLast(holds)!;
		// Milliseconds from the message's own date to the wanted one. For a reply written 240
		// hours ago and `hoursAgo` at 8, this is 232 hours, so an answer that followed an hour
		// later moves from 239 to 7 hours ago.
		const delay = Date.parse(daysFromNow(-hoursAgo / day)) - Date.parse(createdAt);
		// Shifting all of them by the same amount keeps their order and distances. The comparison
		// uses the `createdAt` read above, which stays the same when the loop changes the matching
		// record itself. ISO dates in UTC sort correctly as text.
		for (const one of state.threads)
			if (one.thread === thread && one.createdAt >= createdAt)
				one.createdAt = new Date(Date.parse(one.createdAt) + delay).toISOString();
		const from = person(userId);
		return [hoursAgo, kind, from.username, text, { from, ...threadLink(state, _id) }];
	};
	// An undefined ID matches no thread, so messages that answer nothing are never counted as
	// replies to the user.
	const isOwn = (id?: string) =>
		state.threads.some(({ _id, userId }) => _id === id && userId === reader._id);
	const board = state.discussions.find((one) => one.seriesDiscussion);
	// Needs a text, because the notification below is about a written review and links to it.
	const review = state.reviews.find((one) => one.userId === reader._id && one.text);
	const bakery = 'la-panetteria-in-fondo-al-mare';

	// Rows run from newest to oldest. Both calls of `replyNews` run while the array is being
	// built, so the second one sees the dates that the first has changed. A row's `data` takes the
	// shape that belongs to its kind, such as `user` for friendships or `digitalVolumes` for
	// releases.
	const news: News[] = [
		[
			0.3,
			'reaction',
			'balena_azzurra',
			'Ha reagito alla tua recensione',
			{
				from: person('balena_azzurra'),
				entityType: 'Review',
				pathName: review?.pathName,
				reviewId: review?._id
			}
		],
		[
			2,
			'digital_volume_release',
			'Nuove uscite in digitale',
			'Tre volumi da leggere stasera.',
			{
				digitalVolumes: covers(bakery, 3)
			}
		],
		[
			3,
			'friend_request',
			'miele_e_mecha',
			'Vuole diventare tuo amico.',
			{ user: person('miele_e_mecha') }
		],
		[
			5,
			'survey',
			'Ci dai una mano?',
			'Tre minuti di domande, un premio in VovUrid.',
			{
				startDate: daysFromNow(-2),
				endDate: daysFromNow(12),
				link: 'https://vorlan.example/sondaggio',
				reward: { type: 'extraction', info: '500' },
				desc: 'Raccontaci <b>come leggi</b>: sul tram, a letto o di nascosto in ufficio.'
			}
		],
		replyNews(8, 'subthread', 'Ha risposto al tuo messaggio', (one) =>
			isOwn(one.respondsTo ?? one.thread)
		),
		replyNews(20, 'mention', 'Ti ha nominato in un messaggio', ({ text }) =>
			text.includes(`@${reader.username}`)
		),
		[
			26,
			'friend_recommendation',
			'sara_senpai ti consiglia una serie',
			'Fidati, il secondo volume è una bomba.',
			{
				user: person('sara_senpai'),
				series: serie('pirati-d-acqua-dolce')
			}
		],
		[30, 'ticket', 'L’assistenza ti ha risposto', 'C’è una risposta alla tua segnalazione.'],
		[44, 'achievement_unlocked', 'ZizOvadurore superata!', 'Leggi 20 pagine'],
		[2 * day, 'buy_coin', 'Ricarica completata', '500 VovUrid sono nel tuo portafoglio.'],
		[
			2.5 * day,
			'coin_expiring',
			'VovUrid in scadenza',
			'Hai ancora tre giorni per usare i tuoi 50 VovUrid in regalo.'
		],
		[
			3 * day,
			'paper_volume_release',
			'In fumetteria',
			'Due volumi che segui sono sugli scaffali.',
			{
				paperVolumes: covers('la-spadaccina-miope', 2)
			}
		],
		[
			4 * day,
			'gift_received',
			'signor_inchiostro',
			'Ti ha regalato un volume!',
			{
				user: person('signor_inchiostro'),
				series: [serie('il-robot-che-temeva-i-temporali')],
				transaction: { _id: giftId }
			}
		],
		[
			5 * day,
			'discussion_answer',
			'La bacheca si muove',
			'Nuove risposte in una discussione che segui.',
			{
				discussionInfo: {
					_id: board?._id,
					title: board?.title,
					thread: state.threads.find((one) => one.entityId === board?._id)?._id
				}
			}
		],
		[
			6 * day,
			'topic_notification',
			'Adattamento in arrivo',
			'Una delle tue serie diventa un film.',
			{
				event: { media: [{ coverImage: serie('capitan-ritardo').coverImage }] }
			}
		],
		[
			9 * day,
			'buy',
			'Acquisto completato',
			'Hai tre volumi in più. Buona lettura!',
			{ series: [serie(bakery)] }
		],
		[11 * day, 'friend_accepted', 'ondina', 'Ora siete amici!', { user: person('ondina') }],
		[
			13 * day,
			'gift_coupon_received',
			'Un buono per te',
			'300 VovUrid di sconto sul prossimo acquisto.'
		],
		[
			15 * day,
			'gift_thanks',
			'marta_vignette',
			'Ti ringrazia per il regalo!',
			{ user: person('marta_vignette') }
		],
		[
			16 * day,
			'gift_sent',
			'Regalo inviato',
			'marta_vignette ha ricevuto due volumi.',
			{ user: person('marta_vignette') }
		],
		[
			18 * day,
			'editor_release',
			'Hoshimori annuncia',
			'Una nuova serie è in arrivo.',
			{ series: serie('otto-lune-per-shiori') }
		],
		[24 * day, 'review_moderated', 'Recensione approvata', 'La tua recensione è online. Grazie!'],
		[41 * day, 'refund', 'Rimborso completato', 'Abbiamo accettato la tua richiesta.'],
		[
			45 * day,
			'referral',
			'signor_inchiostro',
			'Ha usato il tuo codice: 100 VovUrid per te!',
			{
				payer: person('signor_inchiostro')
			}
		],
		[49 * day, 'sub_expiring_1', 'Abbonamento in scadenza', 'Scade domani: non perdere il segno.'],
		[55 * day, 'sub_expiring_7', 'Abbonamento in scadenza', 'Mancano sette giorni.'],
		[70 * day, 'become_staffer', 'Benvenuto nello staff', 'La tua richiesta è stata accettata.'],
		[80 * day, 'coin_renew', 'VovUrid in arrivo', 'I tuoi VovUrid del mese sono pronti.'],
		[140 * day, 'buy_sub', 'Abbonamento attivo', 'Tutte le serie incluse ti aspettano.'],
		[200 * day, 'birthday_gift', 'Tanti auguri!', 'Un quarto di sconto sul volume che preferisci.'],
		[
			420 * day,
			'gift_coin_received',
			'Benvenuto!',
			'Ti abbiamo regalato 100 VovUrid per cominciare.'
		]
	];
	for (const [hoursAgo, kind, title, text, data = {}] of news) {
		// The ID is made from the kind alone, so each kind may appear only once in the table. A
		// second row of the same kind would get the same ID.
		state.notifications.push({
			_id: idOf(`notification ${kind}`),
			userId: reader._id,
			kind,
			read: hoursAgo > unreadHours,
			title,
			text,
			createdAt: daysFromNow(-hoursAgo / day),
			data
		});
	}
}
