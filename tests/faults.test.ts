import type { Page } from 'playwright/test';
import { expect, faults, openPass, openSerie, signInByForm, test, untilAnswered } from './app.ts';

// Tests the screens without animations, like the accessibility tests.
test.use({ reducedMotion: 'reduce' });

interface Screen {
	/** URL part of the request that loads the screen's content. */
	call: string;
	open(page: Page): Promise<unknown>;
	/** Text that is visible when the content is loaded. */
	content: string;
}

const screens = {
	start: { call: '/app/status', open: (page) => page.goto('/'), content: 'Scopri la serie' },
	home: {
		call: '/collections/home/rows?limit=3',
		open: (page) => page.goto('/home'),
		content: 'Scopri la serie'
	},
	series: {
		call: '/series/capitan-ritardo/popup',
		open: (page) => openSerie(page, 'capitan-ritardo', 'Capitan Ritardo'),
		content: 'Continua'
	},
	reader: {
		call: '/volume/1/chapter/1',
		open: (page) => page.goto('/serie/capitan-ritardo/1/1/3/reader'),
		content: 'Volume 1, Capitolo 1'
	},
	notifications: {
		call: '/social/v1/notification',
		async open(page) {
			await page.goto('/menu');
			await page.getByRole('button', { name: 'Notifiche' }).click();
		},
		content: 'Ti ha nominato in un messaggio'
	},
	boards: {
		call: '/comments/general',
		open: (page) => page.goto('/community'),
		content: 'Che state leggendo questa settimana?'
	},
	'comments on a volume': {
		call: '/comments/all',
		async open(page) {
			await page.goto('/community');
			await page.getByRole('tab', { name: 'Discussioni' }).click();
			await page.getByRole('button', { name: /^Capitolo 2 Cuore a bassa/ }).click();
		},
		content: 'Il mio volume preferito'
	},
	search: {
		call: '/search/playlists',
		async open(page) {
			await page.goto('/search');
			await page.getByRole('tab', { name: 'Playlist' }).click();
		},
		content: 'Casa Lanterna'
	},
	'seasonal pass': {
		call: '/season-pass/',
		async open(page) {
			await page.goto('/menu');
			await page.getByRole('button', { name: /^(Merende spaziali|Vorlan Pass)/ }).click();
		},
		content: 'Ricompense'
	},
	cart: { call: '/main/v1/carts', open: (page) => page.goto('/cart'), content: 'Nonna Dinamite' },
	wishlist: {
		call: '/users/lettore/wishlist',
		open: (page) => page.goto('/library/wishlist'),
		content: 'Nonna Dinamite'
	},
	"the wishlist's volumes of a series": {
		call: '/series/nonna-dinamite',
		open: (page) => page.goto('/library/wishlist/nonna-dinamite'),
		content: 'Scegli i volumi'
	},
	'purchased series': {
		call: '/users/lettore/library/digital',
		open: (page) => page.goto('/library/purchases'),
		content: 'Capitan Ritardo'
	},
	'advanced search': {
		call: '.json.gz',
		open: (page) => page.goto('/advanced-search?search=la%20panetteria'),
		content: 'La panetteria in fondo al mare'
	},
	rankings: {
		call: '.json.gz',
		open: (page) => page.goto('/catalog/ranking?sort_field=nonsense&genre=Fantasy&genre=Fantasy'),
		content: 'La panetteria in fondo al mare'
	},
	publishers: {
		call: '/search/editors',
		open: (page) => page.goto('/catalog/editors'),
		content: 'Casa Lanterna'
	},
	publisher: {
		call: '/main/v1/editors/',
		async open(page) {
			await page.goto('/catalog/editors');
			await page.getByRole('link', { name: 'Casa Lanterna' }).click();
		},
		content: 'Avventure a colori'
	},
	collection: {
		call: '/collections/manga/rows',
		open: (page) => page.goto('/collections/manga'),
		content: 'Vedi tutte'
	},
	library: {
		call: '/users/lettore/library/digital',
		open: (page) => page.goto('/library'),
		content: 'Club di nuoto per fantasmi'
	},
	'library by genre': {
		call: '/users/lettore/library/genres',
		open: (page) => page.goto('/library/home'),
		content: 'Avventura'
	},
	'library statistics': {
		call: '/users/library/stats',
		open: (page) => page.goto('/library/stats'),
		content: 'Volumi acquistati'
	},
	purchases: {
		call: '/payments/transactions/volumes',
		open: (page) => page.goto('/settings/purchases?tab=transactions'),
		content: 'Cuore a bassa batteria'
	},
	coupons: {
		call: '/coupons/mine',
		open: (page) => page.goto('/settings/purchases?tab=coupons'),
		content: 'Sconto del 25%'
	},
	referral: {
		call: '/users/referral',
		open: (page) => page.goto('/settings/referral'),
		content: 'LETTORE24'
	},
	'packages of coins': {
		call: '/wallets/packages',
		async open(page) {
			await page.goto('/home');
			await page.getByRole('button', { name: 'Portafoglio' }).click();
		},
		content: 'Leggenda'
	},
	plans: {
		call: '/subscription/available',
		open: (page) => page.goto('/collections/subscription/redirect?type=discover'),
		content: 'Il lettore'
	},
	subscription: {
		call: '/subscription/active',
		open: (page) => page.goto('/settings/subscriptions'),
		content: 'Il tuo abbonamento è scaduto'
	},
	'payments of a subscription': {
		call: '/payments/transactions/subscriptions',
		open: (page) => page.goto('/settings/subscriptions'),
		content: 'Periodo:'
	},
	'series to download': {
		call: '/library/digital',
		open: (page) => page.goto('/download'),
		content: 'Capitan Ritardo'
	},
	'chapters to download': {
		call: '/main/v1/series/capitan-ritardo',
		open: (page) => page.goto('/download?serie=capitan-ritardo'),
		content: 'Conta fino a sette'
	},
	characters: {
		call: '/characters/all',
		open: (page) => page.goto('/catalog/characters'),
		content: 'Agata'
	},
	'page of a series': {
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare'),
		content: 'Continua a leggere'
	},
	"volumes on a series' page": {
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare',
		async open(page) {
			await page.goto('/serie/la-panetteria-in-fondo-al-mare');
			await page.getByRole('tab', { name: 'Volumi' }).click();
		},
		content: 'Volume 3'
	},
	"a series' characters": {
		call: '/characters/all',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare/characters'),
		content: 'Zio Branzo'
	},
	"a series' advices": {
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare/advices',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare/advices'),
		content: 'Utile'
	},
	"a series' playlists": {
		call: '/playlists/series',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare/playlists'),
		content: 'Da leggere sotto le coperte'
	},
	"a series' adaptations": {
		call: '/main/v1/series/corso-di-volo-per-pinguini',
		open: (page) => page.goto('/serie/corso-di-volo-per-pinguini/other-media'),
		content: 'Corso di volo per pinguini: il film'
	},
	"a series' board": {
		call: '/comments/all',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare?communityTab=board'),
		content: 'Colonna sonora per la lettura'
	},
	"reviews on a series' page": {
		call: '/reviews/all',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare?communityTab=reviews'),
		content: 'La migliore copertina'
	},
	"discussions on a series' page": {
		call: '/discussions/all',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare?communityTab=comments'),
		content: 'Volume 4'
	},
	'comments on a series': {
		call: '/comments/all',
		open: (page) => page.goto('/serie/la-panetteria-in-fondo-al-mare/community'),
		content: 'Ho iniziato a leggerlo'
	},
	activities: {
		call: '/users/lettore/activities',
		open: (page) => page.goto('/profile/@lettore/activities'),
		content: 'Hai recensito'
	},
	'own history': {
		call: '/users/lettore/activities',
		async open(page) {
			await page.goto('/settings/activities');
			await page.getByText('Attività di sistema').click();
		},
		content: 'Hai aperto un nuovo ticket'
	},
	"the account's history": {
		call: '/users/lettore/activities',
		open: (page) => page.goto('/profile/settings?tab=system'),
		content: 'Hai aperto un nuovo ticket'
	},
	"somebody's reviews": {
		call: '/users/lettore/reviews',
		open: (page) => page.goto('/profile/@lettore/contributions?tab=reviews'),
		content: 'Nonna Dinamite'
	},
	'favourite characters': {
		call: '/characters/all',
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: 'Modifica: Personaggi preferiti' }).click();
			await page.getByRole('button', { name: 'Aggiungi personaggi' }).click();
		},
		content: 'Agata'
	},
	playlist: {
		call: '/main/v1/playlists/',
		async open(page) {
			await page.goto('/catalog/playlists');
			await page.getByRole('button', { name: 'Altri mondi' }).first().click();
		},
		content: "L'ispettore Ginepro"
	},
	'playlists of the catalogue': {
		call: '/search/playlists',
		open: (page) => page.goto('/catalog/playlists'),
		content: 'Battute a raffica'
	},
	"the user's playlists": {
		call: '/playlists/user/lettore',
		open: (page) => page.goto('/library/playlist'),
		content: 'Comfort comics'
	},
	'playlists for a series': {
		call: '/playlists/user/lettore',
		async open(page) {
			const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			await serie.getByRole('button', { name: 'Playlist', exact: true }).click();
		},
		content: 'Comfort comics'
	},
	reviews: {
		call: '/reviews/all',
		async open(page) {
			const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			await serie.getByRole('button', { name: /Recensioni/ }).click();
		},
		content: 'Medicina per le giornate storte'
	},
	tickets: {
		call: '/main/v1/tickets',
		open: (page) => page.goto('/support/tickets'),
		content: 'Ottima idea'
	},
	profile: {
		call: '/main/v1/users/ondina',
		open: (page) => page.goto('/profile/@ondina'),
		content: 'Serie preferite'
	},
	'reviews on a profile': {
		call: '/reviews/all',
		open: (page) => page.goto('/profile/@ondina'),
		content: 'Ultime recensioni'
	},
	friends: {
		call: '/users/lettore/friends',
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: /Amici$/ }).click();
		},
		content: '@balena_azzurra'
	},
	welcome: {
		call: '/search/tags',
		async open(page) {
			await page.goto('/welcome');
			await page.getByRole('button', { name: 'Inizia' }).click();
		},
		content: 'Graphic Novel'
	},
	'messages of a ticket': {
		call: '/main/v1/tickets',
		async open(page) {
			await page.goto('/support/tickets');
			await page.getByRole('button', { name: /Ottima idea/ }).click();
		},
		content: 'Gentilissimi, grazie!'
	},
	"a playlist's followers": {
		call: '/main/v1/playlists/',
		async open(page) {
			await page.goto('/catalog/playlists');
			await page.getByRole('button', { name: 'Battute a raffica' }).first().click();
			await page.getByRole('button', { name: /^Follower/ }).click();
		},
		content: '@petra_pixel'
	},
	'publishers of a ranking': {
		call: '/search/editors',
		async open(page) {
			await page.goto('/catalog/ranking');
			await page.getByRole('button', { name: 'Globale' }).click();
			await page.getByRole('tab', { name: 'Editore' }).click();
		},
		content: 'Casa Lanterna'
	},
	'publishers found': {
		call: '/search/editors',
		async open(page) {
			await page.goto('/search');
			await page.getByRole('tab', { name: 'Editori' }).click();
		},
		content: 'Casa Lanterna'
	},
	'users found': {
		call: '/search/users',
		async open(page) {
			await page.goto('/search');
			await page.getByRole('tab', { name: 'Utenti' }).click();
		},
		content: 'ondina'
	},
	authors: {
		call: '/search/authors',
		open: (page) => page.goto('/catalog/authors'),
		content: 'Aiko Dalgyeol'
	},
	"a partner's series": {
		call: '/main/v1/mirovale',
		open: (page) => page.goto('/catalog/mirovale'),
		content: 'Per ridere'
	},
	'series in progress': {
		call: '/library/ongoing',
		open: (page) => page.goto('/library/home'),
		content: 'Cap. 5'
	},
	"the cart's suggestions": {
		call: '/users/wishlist/digital',
		open: (page) => page.goto('/cart'),
		content: 'La panetteria in fondo al mare'
	},
	'purchases of coins': {
		call: '/payments/transactions/coins',
		open: (page) => page.goto('/settings/purchases?tab=coin'),
		content: 'Android'
	},
	receipt: {
		call: '/payments/transactions/volumes',
		async open(page) {
			await page.goto('/settings/purchases?tab=transactions');
			await page
				.getByRole('button', { name: /^La panetteria/ })
				.first()
				.click();
		},
		content: 'Volume 1'
	},
	'followed series': {
		call: '/calendar/interests',
		open: (page) => page.goto('/settings/interests'),
		content: 'Non seguire'
	},
	calendar: {
		call: '/calendar/details',
		open: (page) => page.goto('/calendar'),
		content: 'La panetteria in fondo al mare'
	},
	'events of the calendar': {
		call: '/calendar/details',
		open: (page) => page.goto('/calendar?tab=extra'),
		content: 'Tre nuove serie in arrivo'
	},
	'paper editions': {
		call: '/series/lettere-a-una-balena',
		async open(page) {
			const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
			await serie.getByRole('button', { name: /^Cartaceo/ }).click();
			await serie.getByRole('button', { name: 'Edizione regolare' }).click();
		},
		content: 'Edizione Deluxe'
	},
	'rewards of the pass': {
		call: '/season-pass/',
		async open(page) {
			const pass = await openPass(page);
			await pass.getByRole('button', { name: /^Ricompense/ }).click();
		},
		content: 'Abbonato'
	},
	'replies to a post': {
		call: '/subthreads/all',
		async open(page) {
			await page.goto('/community');
			await page
				.getByRole('button', { name: /^Risposte/ })
				.first()
				.click();
		},
		content: 'Risposte'
	},
	'friend requests': {
		call: '/users/friend/received',
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: /Amici$/ }).click();
			await page.getByRole('tab', { name: 'Richieste' }).click();
		},
		content: '@miele_e_mecha'
	},
	registration: {
		call: '/register/check',
		async open(page) {
			await page.goto('/register');
			await page.getByLabel('Email').fill('nova@example.com');
			await page.getByRole('button', { name: 'Registrati' }).click();
		},
		content: 'Almeno 6 caratteri'
	},
	'linked accounts': {
		call: '/users/socials',
		open: (page) => page.goto('/settings/sync-account'),
		content: 'Collega'
	},
	'deletion of the account': {
		call: '/users/lettore/library/digital',
		async open(page) {
			await page.goto('/settings');
			await page.getByRole('button', { name: 'Elimina account' }).click();
		},
		content: 'Non potrai tornare indietro'
	},
	'sign-in': {
		call: '/authentications/login',
		async open(page) {
			await page.goto('/login');
			await signInByForm(page);
		},
		content: 'Scopri la serie'
	}
} satisfies Record<string, Screen>;

/** New values for single fields of the response, by their path. */
type Patch = Record<string, unknown>;

/**
 * For each screen and faulty response: the expected text, and the name of the retry button that loads the
 * content afterwards.
 */
const cases: [
	screen: keyof typeof screens,
	fault: keyof typeof faults | Patch,
	text?: string,
	retry?: string
][] = [
	['start', 'refused'],
	['start', 'unanswered'],
	['home', 'refused', 'Si è verificato un errore', 'Riprova'],
	['home', 'empty', 'Si è verificato un errore', 'Riprova'],
	['home', { carousels: [] }, 'Si è verificato un errore', 'Riprova'],
	['home', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['home', { 'carousels.2': null, 'carousels.4.carousel.series.0': null }],
	['series', 'null', 'Si è verificato un errore'],
	['series', 'unanswered', 'Si è verificato un errore'],
	['series', { officialGroup: null, 'userData.lastRead': { volume: 77, chapter: 700, page: 3 } }],
	['reader', 'too busy', 'Si è verificato un errore', 'Riprova'],
	['reader', 'empty', 'Si è verificato un errore', 'Riprova'],
	['reader', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['reader', { extra: null, 'pages.1': null }],
	['reader', { pages: [] }, 'Si è verificato un errore', 'Riprova'],
	['notifications', "a gateway's page", 'Si è verificato un errore', 'Riprova'],
	['notifications', 'empty', 'Scopri cosa c’è di nuovo'],
	['notifications', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['notifications', { 'page.0': null, 'page.1.data': null, 'page.2.kind': 'unheard_of' }],
	['search', 'refused', 'Si è verificato un errore', 'Riprova'],
	['search', { 'page.0': null, 'page.1.title': null }],
	['cart', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['cart', 'empty', 'Il tuo carrello è vuoto'],
	['cart', { '0.volumes.0.price': null, '0.volumes.1': null, '1.series': null }],
	['wishlist', 'refused', 'Si è verificato un errore', 'Riprova'],
	['wishlist', { 'page.0': null, 'page.1.title': null, 'page.2.category': null }],
	["the wishlist's volumes of a series", 'refused', 'Si è verificato un errore', 'Riprova'],
	['purchased series', 'empty', 'Non hai ancora acquistato volumi'],
	['purchased series', { 'page.0': null, 'page.2.userData': null }],
	['advanced search', 'refused'],
	['advanced search', 'answered with a gateway’s page and status 200'],
	['advanced search', 'unanswered'],
	['rankings', 'empty'],
	['publishers', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['publishers', { 'page.0': null, 'page.1.name': null }],
	['publisher', 'empty', 'Si è verificato un errore', 'Riprova'],
	['publisher', { series: null, description: null }, 'Non abbiamo ancora informazioni'],
	['collection', 'refused', 'Si è verificato un errore', 'Riprova'],
	['collection', { 'carousels.0': null, 'carousels.1.carousel': null }],
	['library', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['library', 'empty', 'Non hai ancora serie digitali'],
	['library', { 'page.0': null, 'page.2.title': null, 'page.3.userData': null }],
	['library by genre', 'refused', 'Si è verificato un errore', 'Riprova'],
	['library by genre', { 'genres.0': null, 'genres.1.series': null }],
	['library statistics', 'refused', 'Si è verificato un errore', 'Riprova'],
	['purchases', 'refused', 'Si è verificato un errore', 'Riprova'],
	['purchases', 'empty', 'Nessun risultato'],
	['purchases', { 'page.0': null, 'page.1.series': [], 'page.2.receiver': null }],
	['coupons', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['referral', 'refused', 'Qualcosa è andato storto', 'Ricarica'],
	['referral', { users: null, totalUsers: null }],
	['packages of coins', 'refused', 'Si è verificato un errore', 'Riprova'],
	['packages of coins', { 0: null, '1.name': null, '2.price': null }],
	['plans', 'empty', 'Si è verificato un errore', 'Riprova'],
	['plans', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['plans', { '1.plans.0': null, '1.plans.1.promo': null }],
	['subscription', 'refused', 'Si è verificato un errore', 'Riprova'],
	['subscription', { '0.plan': null, '0.startDate': null, '0.gateway': null }],
	['payments of a subscription', 'refused', 'Si è verificato un errore', 'Riprova'],
	['payments of a subscription', { 'page.0': null, 'page.1.gateway': null, 'page.1.type': null }],
	['series to download', 'refused', 'Si è verificato un errore', 'Riprova'],
	['series to download', 'empty', 'Ancora nessun acquisto'],
	['series to download', { 'page.0': null, 'page.2.title': null, 'page.3.userData': null }],
	['chapters to download', 'refused', 'Si è verificato un errore', 'Riprova'],
	['chapters to download', 'empty', 'Si è verificato un errore', 'Riprova'],
	['chapters to download', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['chapters to download', { 'volumes.1': null, 'volumes.2.chapters': null, editors: null }],
	['characters', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['characters', { 'page.0': null, 'page.1.series': null }],
	['page of a series', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	[
		'page of a series',
		{ volumes: null, editors: null, officialGroup: null, 'userData.format': null }
	],
	["volumes on a series' page", { 'volumes.0': null, 'volumes.2.chapters': null }],
	["a series' characters", 'refused', 'Si è verificato un errore', 'Riprova'],
	["a series' advices", 'refused', 'Si è verificato un errore', 'Riprova'],
	["a series' advices", { 'page.1': null }],
	["a series' playlists", 'empty', 'non è ancora in nessuna playlist'],
	["a series' adaptations", 'refused', 'Si è verificato un errore', 'Riprova'],
	["a series' board", 'refused', 'Si è verificato un errore', 'Riprova'],
	["a series' board", 'empty', 'Inaugura la bacheca!'],
	["a series' board", { 'page.0': null }],
	["reviews on a series' page", 'unanswered', 'Si è verificato un errore', 'Riprova'],
	["discussions on a series' page", 'refused', 'Si è verificato un errore', 'Riprova'],
	[
		"discussions on a series' page",
		{ 'page.0': null, 'page.1.volume': null, 'page.1.group': null, 'page.2.members': null }
	],
	['comments on a series', 'refused', 'Si è verificato un errore', 'Riprova'],
	['comments on a series', { 'page.1': null, 'page.0.user': null, 'page.0.reactions': null }],
	['playlist', 'refused', 'Si è verificato un errore', 'Riprova'],
	['playlist', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['playlist', { 'series.0': null, 'series.2.title': null, createdBy: null, followers: null }],
	['playlists of the catalogue', 'refused', 'Si è verificato un errore', 'Riprova'],
	['playlists of the catalogue', { 'page.0': null, 'page.1.createdBy': null }],
	["the user's playlists", 'empty', 'Al momento non ci sono playlist'],
	['playlists for a series', 'refused', 'Non siamo riusciti a caricare', 'Riprova'],
	['reviews', 'refused', 'Si è verificato un errore', 'Riprova'],
	['reviews', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['reviews', 'empty', 'Al momento non ci sono recensioni'],
	['reviews', { 'page.0.series': null, 'page.1.user': null, 'page.1.reactions': null }],
	['tickets', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['tickets', 'empty', 'Non hai aperto nessun ticket'],
	['tickets', { 'page.0': null, 'page.2.messages': [], 'page.3.kind': null }],
	['profile', 'unanswered', 'Qualcosa è andato storto', 'Ricarica'],
	[
		'profile',
		{ activity: null, overview: null, 'favoriteSeries.0': null, 'favoriteCharacters.0': null }
	],
	['reviews on a profile', 'refused', '2 Recensioni'],
	['reviews on a profile', { 'page.0': null, 'page.1.series': null }],
	['friends', 'refused', 'Si è verificato un errore', 'Riprova'],
	['friends', 'empty', 'Non hai ancora aggiunto amici'],
	['friends', { 'page.0.username': null, 'page.2': null, 'page.3.profileImage': null }],
	['activities', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['activities', 'empty', 'Nessun risultato'],
	[
		'activities',
		{ 'page.0': null, 'page.1.content': null, 'page.2.content.series': null, 'page.3.user': null }
	],
	['own history', 'refused', 'Si è verificato un errore', 'Riprova'],
	['own history', { 'page.0.content.info': '{', 'page.2.content': {}, 'page.3.createdAt': null }],
	["somebody's reviews", 'refused', 'Si è verificato un errore', 'Riprova'],
	["somebody's reviews", { 'page.1.series': null, 'page.2.user': null, 'page.3.reactions': null }],
	['favourite characters', 'refused', 'Si è verificato un errore', 'Riprova'],
	['favourite characters', { 'page.0': null, 'page.1.name': null }],
	['welcome', 'refused', 'Si è verificato un errore', 'Riprova'],
	['welcome', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['welcome', { 0: null, '1.name': null, '2.image': null }],
	['linked accounts', 'refused', 'Si è verificato un errore', 'Riprova'],
	['linked accounts', 'empty'],
	['deletion of the account', 'refused'],
	['deletion of the account', 'empty'],
	['deletion of the account', { 'page.0': null, 'page.1.coverImage': null }],
	['registration', 'too busy', 'Si è verificato un errore', 'Registrati'],
	['registration', 'unanswered', 'Sei offline', 'Registrati'],
	['sign-in', 'answered with an error and status 200', 'Si è verificato un errore', 'Accedi'],
	['sign-in', 'cut off', 'Sei offline', 'Accedi'],
	['sign-in', 'unanswered', 'Sei offline', 'Accedi'],
	['sign-in', { 'user.favoriteSeries.0': null }],
	['seasonal pass', 'refused', 'Opss...', 'Riprova'],
	['seasonal pass', 'null', 'Opss...', 'Riprova'],
	['seasonal pass', { events: null, specialRewards: null, theme: null }]
];

/** Screens for guests only. */
const GUESTS = ['sign-in', 'registration'];

/** Screens without lists. */
const LISTLESS = [...GUESTS, 'reader'];

for (const screen of Object.keys(screens) as (keyof typeof screens)[]) {
	if (!LISTLESS.includes(screen)) cases.push([screen, 'with duplicate and incomplete records']);
}

/** Texts that malformed records must not produce. */
const NO_WORDS = /\b(NaN|undefined|Invalid Date)\b/;

/** Longer than the timeouts of all tested requests, as "mm:ss". */
const PATIENCE = '00:40';

for (const [screen, fault, text, retry] of cases) {
	const isPatch = typeof fault === 'object';
	const name = isPatch ? `with ${JSON.stringify(fault)}` : fault;
	test(`${screen}: request ${name}`, async ({ page, service }) => {
		const { call, open, content } = screens[screen];
		if (!GUESTS.includes(screen)) await service.signIn(page);
		const rule = isPatch ? { patch: fault } : faults[fault];
		await service.answer({ path: call, times: 99, ...rule });
		if (fault === 'unanswered') await page.clock.install();
		const asked = page.waitForRequest((request) => request.url().includes(call));
		await open(page);
		if (fault === 'unanswered') {
			await asked;
			// Advances the clock repeatedly, since another component's request may have to time out first. Each
			// attempt waits longer, because advancing the clock also times out repeated requests.
			let look = 500;
			await expect(async () => {
				await page.clock.fastForward(PATIENCE);
				await expect(page.getByText(text ?? content).first()).toBeVisible({ timeout: (look *= 2) });
			}).toPass();
		} else {
			// The text may be visible before the response arrives.
			await untilAnswered(page, asked);
		}
		await expect(page.getByText(text ?? content).first()).toBeVisible();
		expect(await page.locator('body').innerText()).not.toMatch(NO_WORDS);
		if (retry) {
			await service.recover();
			// Other requests may have timed out as well, so there can be several retry buttons.
			await page.getByRole('button', { name: retry }).first().click();
			await expect(page.getByText(content).first()).toBeVisible();
		}
	});
}
