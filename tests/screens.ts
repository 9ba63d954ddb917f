/** How to open each screen. The accessibility tests run on all of them, `faults.test.ts` on those with a `call`. */
import type { Page } from 'playwright/test';
import type { SeasonStage } from '../service/shop/seed-season.ts';
import { expect, openPass, openPayment, openSerie, skipGuide, type Service } from './app.ts';
import { giveEmail, givePassword, register, tap, typeCode } from './newcomer.ts';

export interface Screen {
	/** URL, or function that opens the screen. */
	open: string | ((page: Page, service: Service) => Promise<unknown>);
	/** Opens the screen without signing the default user in. */
	guest?: true;
	/** Text that is visible when the content is loaded. */
	shown: string;
	/** URL part of the request that loads the content. */
	call?: string;
}

export async function openScreen({ open, guest }: Screen, page: Page, service: Service) {
	if (!guest) await service.signIn(page);
	await (typeof open === 'string' ? page.goto(open) : open(page, service));
}

const openFromHeader = async (page: Page, name: string) => {
	await page.goto('/menu');
	await page.locator('header').getByRole('button', { name }).click();
};

const openSearchTab = (name: string) => async (page: Page) => {
	await page.goto('/search');
	await page.getByRole('tab', { name }).click();
};

const openReviews = async (page: Page) => {
	const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
	await serie.getByRole('button', { name: /Recensioni/ }).click();
};

const tapLockedVolume = async (page: Page) => {
	const serie = await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
	await serie.getByRole('button', { name: /Vol. 2/ }).click();
};

const CHAPTER = '/serie/capitan-ritardo/1/1';
/** Opens the reader and focuses its controls, so that they aren't hidden, then taps `steps`. */
const openReader =
	(...steps: string[]) =>
	async (page: Page) => {
		await skipGuide(page);
		await page.goto(`${CHAPTER}/3/reader`);
		await page.locator('[data-side=bottom]').waitFor({ state: 'attached' });
		await page.keyboard.press('Tab');
		for (const name of steps) await page.getByRole('button', { name }).click();
	};

export const SERIE = '/serie/la-panetteria-in-fondo-al-mare';
const openPlaylist = async (page: Page, from = '/library?currentActiveTab=playlist') => {
	await page.goto(from);
	await page.getByRole('button', { name: 'Comfort comics' }).click();
	await page.waitForURL(/\/playlist\/\w/);
};

const openSeason = (stage: SeasonStage) => async (page: Page, service: Service) => {
	await page.goto('/menu');
	await service.setSeason(stage);
	await page.reload();
	await page.getByRole('button', { name: /^(Merende spaziali|Vorlan Pass)/ }).click();
};

const signInAs = async (page: Page, service: Service, username: string) => {
	await page.goto('/menu');
	await service.signIn(page, `${username}@example.com`);
};

const manageSubscription = async (page: Page, service: Service) => {
	await signInAs(page, service, 'abbonato');
	await page.goto('/settings/subscriptions');
	await page.getByRole('button', { name: 'Gestisci abbonamento' }).click();
};

/** Opens the coin shop for a volume, then taps `steps`. */
const openShop =
	(...steps: (string | RegExp)[]) =>
	async (page: Page) => {
		await page.goto(SERIE);
		await page.getByRole('button', { name: 'Acquista', exact: true }).click();
		await page.getByRole('checkbox', { name: 'Volume 4' }).click();
		for (const name of steps) await page.getByRole('button', { name }).click();
	};

/** Taps one button after the other, each in the topmost popup. The tab bar is excluded. */
async function tapAll(page: Page, ...names: (string | RegExp)[]) {
	for (const name of names) {
		const buttons = page.getByRole('button', { name });
		await buttons.and(page.locator(':not(#app footer *, [inert] *)')).last().click();
	}
}
const tapFrom =
	(address: string, ...names: (string | RegExp)[]) =>
	async (page: Page) => {
		await page.goto(address);
		await tapAll(page, ...names);
	};
/** Like `tapAll`, starting in the popup of a series. */
const tapInSerie =
	(...names: (string | RegExp)[]) =>
	async (page: Page) => {
		await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
		await tapAll(page, ...names);
	};

const openPlaylistMenu =
	(...names: string[]) =>
	async (page: Page) => {
		await openPlaylist(page);
		await tapAll(page, 'Opzioni', ...names);
	};

const askRefund =
	(...names: string[]) =>
	async (page: Page) => {
		await page.goto('/profile/@lettore/transactions');
		await page.locator('article').getByRole('button').first().click();
		await tapAll(page, 'Chiedi il rimborso', 'Scegli un motivo', 'Ho acquistato per errore');
		await page.getByRole('textbox').fill('Ce l’ho già di carta');
		await tapAll(page, 'Invia richiesta', ...names);
	};

/** Writes a comment on a volume, then taps `names` in its menu. */
const writeComment =
	(...names: string[]) =>
	async (page: Page) => {
		await tapFrom(`${SERIE}?communityTab=comments`, /Volume 2/)(page);
		await page.getByRole('dialog').getByRole('textbox').fill('Profuma di pane');
		await tapAll(page, 'Invia', ...names);
	};

/** Publishes a post, which is added at the top, then taps `names` in its menu. */
const writePost =
	(...names: string[]) =>
	async (page: Page, service: Service) => {
		const board = '/series/capitan-ritardo/discussion';
		const { _id: entityId } = await service.callAs<{ _id: string }>('lettore', 'GET', board);
		const post = { entityId, title: 'Il mantello', text: '<p>Arriva dopo di lui</p>' };
		await service.callAs('lettore', 'POST', '/social/v1/comments', post);
		await tapFrom('/community', ...names)(page);
	};

export const SCREENS = {
	home: { open: '/home', shown: 'Scopri la serie', call: '/collections/home/rows?limit=3' },
	menu: { open: '/menu', shown: 'Logout' },
	'the guest’s menu': { open: '/menu', guest: true, shown: 'Registrati' },
	'the sign-in': { open: '/login', guest: true, shown: 'Password dimenticata?' },
	'the verification of an account': {
		open: '/verify-account',
		guest: true,
		shown: 'Verifica account'
	},
	'the emailed verification code': {
		open: '/register/verifyEmail',
		guest: true,
		shown: 'Verifica la tua email'
	},
	'the registration': { open: '/register', guest: true, shown: 'Bastano un’email' },
	'a new password': { open: '/forgot-password?code=1', guest: true, shown: 'Almeno 6 caratteri' },
	'the recovery of an account': { open: '/recovery-account', guest: true, shown: 'Bentornato!' },
	'the introduction': { open: '/onboarding', guest: true, shown: 'Ciao, lettore!' },
	'the welcome': { open: '/welcome', shown: 'Benvenuto su Vorlan' },
	'the welcome’s questions': {
		async open(page) {
			await page.goto('/welcome');
			await page.getByRole('button', { name: 'Inizia' }).click();
		},
		shown: 'Graphic Novel',
		call: '/search/tags'
	},
	'the choice of volumes': { open: openShop(), shown: 'Scegli i' },
	'the summary of a purchase': { open: openShop(/^Prosegui/), shown: 'Conferma e paga' },
	'the coupons of a purchase': {
		open: openShop(/^Prosegui/, 'Applica un coupon'),
		shown: 'Hai un codice?'
	},
	'the choice of a gift’s recipient': {
		open: openShop(/^Prosegui/, 'Fai un regalo'),
		shown: 'Un regalo inviato'
	},
	'the volumes in the cart’s summary': {
		async open(page) {
			await page.goto('/cart');
			await page.getByRole('button', { name: 'Acquista', exact: true }).click();
			await page.getByRole('button', { name: /^Riepilogo/ }).click();
			await page.getByRole('dialog').getByRole('listitem').getByRole('button').first().click();
		},
		shown: 'Riepilogo'
	},
	'volumes included in a subscription': {
		async open(page) {
			const serie = await openSerie(page, 'kitsune-and-associati', 'Kitsune & Associati');
			await serie.getByRole('button', { name: /^Digitale/ }).click();
			await serie.getByRole('button', { name: 'Acquista', exact: true }).click();
			await page.getByRole('checkbox', { name: 'Volume 1' }).click();
			await page.getByRole('button', { name: /^Prosegui/ }).click();
		},
		shown: 'Come vuoi leggere?'
	},
	'a volume to buy': { open: tapLockedVolume, shown: 'Vuoi leggere questo volume?' },
	'the result of a purchase': {
		async open(page) {
			await tapLockedVolume(page);
			await page.getByRole('button', { name: /^Acquista .*239/ }).click();
			await page.getByRole('button', { name: 'Conferma e paga' }).click();
		},
		shown: 'Acquisto riuscito!'
	},
	'a pending payment': {
		async open(page) {
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: /^Eroe/ }).click();
			await openPayment(page);
		},
		shown: 'Pagamento in corso'
	},
	'the bonus coins': {
		async open(page) {
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: 'VovUrid bonus' }).click();
		},
		shown: 'Cosa sono i VovUrid bonus?'
	},
	'the entry of a coupon code': {
		async open(page) {
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: 'Riscatta', exact: true }).click();
		},
		shown: 'Vale per coupon'
	},
	'a friend’s referral code': {
		async open(page, service) {
			await signInAs(page, service, 'nuovo');
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: 'Riscatta', exact: true }).click();
			await page.getByRole('textbox').fill('LETTORE24');
			await page.getByRole('button', { name: 'Applica' }).click();
			await page.getByRole('button', { name: '100 VovUrid Extra' }).click();
		},
		guest: true,
		shown: 'Puoi usare un solo codice'
	},
	'a purchase with too few coins': {
		async open(page, service) {
			await signInAs(page, service, 'nuovo');
			await openShop(/^Prosegui/, 'Conferma e paga')(page);
		},
		guest: true,
		shown: 'Ti mancano'
	},
	'a redeemed coupon code': {
		async open(page) {
			await page.goto('/settings/purchases?tab=coupons');
			await page.getByRole('textbox').fill('BENVENUTO20');
			await page.getByRole('button', { name: 'Applica' }).click();
		},
		shown: 'Codice riscattato!'
	},
	'the announcement of an update': {
		async open(page) {
			await openFromHeader(page, 'Notifiche');
			await page.getByRole('button', { name: '🥳' }).click();
		},
		shown: '📣'
	},
	'the season’s challenges': {
		// The season's name is missing if the request fails.
		open: tapFrom('/menu', /^(Merende spaziali|Vorlan Pass)/),
		shown: 'Ricompense',
		call: '/season-pass/'
	},
	'the explanation of a challenge': {
		async open(page) {
			const pass = await openPass(page);
			await pass.getByRole('button', { name: /^Invita un amico/ }).click();
		},
		shown: 'Come si invita un amico?'
	},
	'a survey': {
		async open(page) {
			await openFromHeader(page, 'Notifiche');
			await page.getByText('Ci dai una mano?').click();
		},
		shown: 'La tua opinione conta'
	},
	'a competition of publishers': { open: '/promotions/bd-jpop', guest: true, shown: 'Quando?' },
	'Mirovale’s competition': { open: '/promotions/mirovale', guest: true, shown: 'Quando?' },
	'the season’s rewards': {
		async open(page) {
			await page.goto('/menu');
			await page.getByRole('button', { name: /^Merende spaziali/ }).click();
			await page.getByRole('button', { name: /^Ricompense/ }).click();
		},
		shown: 'Abbonato',
		call: '/season-pass/'
	},
	'the FAQ of the season pass': {
		async open(page) {
			const pass = await openPass(page);
			await pass.getByRole('button', { name: /^Domande frequenti/ }).click();
		},
		shown: 'Come funziona il pass?'
	},
	'a reward for subscribers': {
		async open(page) {
			const pass = await openPass(page);
			await pass.getByRole('button', { name: /^Ricompense/ }).click();
			await pass.getByRole('button', { name: /^Abbonato: 100/ }).click();
		},
		shown: 'Al momento non sei abbonato'
	},
	'a claimed volume': {
		async open(page, service) {
			await page.goto('/menu');
			await service.answer({ path: '/season-pass/', patch: { xp: 700 }, times: 2 });
			await service.answer({ path: '/claim', status: 200, body: {} });
			const pass = await openPass(page);
			await pass.getByRole('button', { name: /^Ricompense/ }).click();
			await pass
				.getByRole('button', { name: /Un volume in regalo/ })
				.first()
				.click();
		},
		shown: 'Volume riscattato!'
	},
	'a season to join': { open: openSeason('offered'), shown: 'Sali a bordo' },
	'the explanation of an upcoming season': {
		async open(page, service) {
			await openSeason('coming')(page, service);
			await page.getByRole('button', { name: 'Scopri cos’è' }).click();
		},
		shown: 'È un’iniziativa'
	},
	'a season that has ended': { open: openSeason('ended'), shown: 'Riassunto della stagione' },
	notifications: {
		open: (page) => openFromHeader(page, 'Notifiche'),
		shown: 'Ti ha nominato in un messaggio',
		call: '/social/v1/notification'
	},
	'the guest’s profile': {
		open: (page) => openFromHeader(page, 'Profilo'),
		guest: true,
		shown: 'Ciao!'
	},
	'the search': { open: '/search', shown: 'Esplora' },
	'the search’s playlists': {
		open: openSearchTab('Playlist'),
		shown: 'Casa Lanterna',
		call: '/search/playlists'
	},
	'the search’s publishers': {
		open: openSearchTab('Editori'),
		shown: 'Casa Lanterna',
		call: '/search/editors'
	},
	'the search’s users': {
		open: openSearchTab('Utenti'),
		shown: 'ondina',
		call: '/search/users'
	},
	'the advanced search': { open: '/advanced-search', shown: 'serie' },
	'the calendar': {
		open: '/calendar',
		shown: 'La panetteria in fondo al mare',
		call: '/calendar/details'
	},
	'the choice of a month': {
		async open(page) {
			await page.goto('/calendar');
			await page
				.locator('main')
				.getByRole('button', { name: /^[A-Z][a-z]{2}$/ })
				.click();
		},
		shown: 'Seleziona mese'
	},
	'the calendar’s events': {
		open: '/calendar?tab=extra',
		shown: 'Tre nuove serie in arrivo',
		call: '/calendar/details'
	},
	'an event of the calendar': {
		async open(page) {
			await page.goto('/calendar?tab=extra');
			await page
				.getByRole('button', { name: /Inchiostro e sale/ })
				.first()
				.click();
		},
		shown: 'Descrizione'
	},
	rankings: { open: '/catalog/ranking', shown: 'Più votate' },
	publishers: { open: '/catalog/editors', shown: 'Casa Lanterna', call: '/search/editors' },
	'a publisher': {
		async open(page) {
			await page.goto('/catalog/editors');
			await page.getByRole('link', { name: 'Casa Lanterna' }).click();
		},
		shown: 'Avventure a colori',
		call: '/main/v1/editors/'
	},
	authors: { open: '/catalog/authors', shown: 'Aiko Dalgyeol', call: '/search/authors' },
	'a partner’s series': {
		open: '/catalog/mirovale',
		shown: 'Per ridere',
		call: '/main/v1/mirovale'
	},
	collections: { open: '/collections', shown: 'Le nostre raccolte' },
	'a collection': {
		open: '/collections/manga',
		shown: 'Vedi tutte',
		call: '/collections/manga/rows'
	},
	'the boards': {
		open: '/community',
		shown: 'Che state leggendo questa settimana?',
		call: '/comments/general'
	},
	'a new post': {
		async open(page) {
			await page.goto('/community');
			await page.getByRole('button', { name: 'Nuovo post' }).click();
			await page.getByRole('button', { name: 'Bacheca generale Per parlare' }).click();
		},
		shown: 'Chiacchiere'
	},
	'comments on a volume': {
		async open(page) {
			await page.goto('/community');
			await page.getByRole('tab', { name: 'Discussioni' }).click();
			await page.getByRole('button', { name: /^Capitolo 2 Cuore a bassa/ }).click();
		},
		shown: 'Il mio volume preferito',
		call: '/comments/all'
	},
	'the library': {
		open: '/library',
		shown: 'Club di nuoto per fantasmi',
		call: '/users/lettore/library/digital'
	},
	'all series of the library': { open: '/library/serie', shown: 'Capitan Ritardo' },
	'the library’s home': {
		open: '/library/home',
		shown: 'Avventura',
		call: '/users/lettore/library/genres'
	},
	'a genre of the library': { open: '/library/home/Azione', shown: 'Capitan Ritardo' },
	'the library’s filters': {
		open: async (page) => {
			await page.goto('/library');
			await page.getByRole('button', { name: 'Filtri' }).click();
		},
		shown: 'Scegli le categorie'
	},
	'the library’s statistics': {
		open: '/library/stats',
		shown: 'Volumi acquistati',
		call: '/users/library/stats'
	},
	'the library’s introduction for guests': {
		open: '/library/not-logged',
		guest: true,
		shown: 'Accedi o registrati'
	},
	'the guest’s library': { open: '/library', guest: true, shown: 'La tua libreria ti aspetta' },
	'a series': {
		open: (page) => openSerie(page, 'capitan-ritardo', 'Capitan Ritardo'),
		shown: 'Continua',
		call: '/series/capitan-ritardo/popup'
	},
	'the status of a paper volume': {
		async open(page) {
			const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
			await serie.getByRole('button', { name: /^Cartaceo/ }).click();
			await serie.getByRole('checkbox', { name: 'Volume 2' }).click();
		},
		shown: 'Lo vorrei'
	},
	'the paper editions of a series': {
		async open(page) {
			const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
			await serie.getByRole('button', { name: /^Cartaceo/ }).click();
			await serie.getByRole('button', { name: 'Edizione regolare' }).click();
		},
		shown: 'Edizione Deluxe',
		call: '/series/lettere-a-una-balena'
	},
	'an outdated app version': {
		async open(page, service) {
			await service.switch({ version: 'DEPRECATED_VERSION' });
			await page.goto('/home');
		},
		shown: 'Aggiorna'
	},
	'the cart': { open: '/cart', shown: 'Nonna Dinamite', call: '/main/v1/carts' },
	'the wishlist': {
		open: '/library/wishlist',
		shown: 'Nonna Dinamite',
		call: '/users/lettore/wishlist'
	},
	'the wishlist’s volumes of a series': {
		open: '/library/wishlist/nonna-dinamite',
		shown: 'Scegli i volumi',
		call: '/series/nonna-dinamite'
	},
	'another user’s wishlist': { open: '/profile/@paolo_spoiler/library', shown: 'Digitale: 2' },
	'the purchased series': {
		open: '/library/purchases',
		shown: 'Capitan Ritardo',
		call: '/users/lettore/library/digital'
	},
	'the purchases of a series': {
		open: '/library/purchases/nonna-dinamite',
		shown: 'Ricevute'
	},
	'reviews of a series': {
		open: openReviews,
		shown: 'Medicina per le giornate storte',
		call: '/reviews/all'
	},
	'a review': {
		async open(page) {
			await openReviews(page);
			await page.getByRole('button', { name: 'Medicina per le giornate storte' }).click();
		},
		shown: 'Consigliato dal mio umore'
	},
	'the writing of a review': {
		async open(page) {
			await openReviews(page);
			await page.getByRole('button', { name: 'Scrivi una recensione' }).click();
		},
		shown: 'Il tuo voto'
	},
	'the guide to the reader': {
		open: `${CHAPTER}/3/reader`,
		shown: 'Volume 1, Capitolo 1',
		call: '/volume/1/chapter/1'
	},
	'the reader': { open: openReader(), shown: 'Vol. 1 · Cap. 1' },
	'the chapters in the reader': { open: openReader('Capitoli e volumi'), shown: 'Volume 1' },
	'the reader’s settings': { open: openReader('Impostazioni di lettura'), shown: 'Scorrimento' },
	'a vote': {
		async open(page) {
			const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			await serie.getByRole('button', { name: /^Voto/ }).click();
		},
		shown: 'Che voto le dai?'
	},
	'the digital volumes of a series': {
		async open(page) {
			const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			await serie.getByRole('button', { name: /^Digitale/ }).click();
		},
		shown: 'Volume 2'
	},
	'a selected paper volume': {
		async open(page) {
			const serie = await openSerie(page, 'lettere-a-una-balena', 'Lettere a una balena');
			await serie.getByRole('button', { name: /^Cartaceo/ }).click();
			await serie.getByRole('checkbox', { name: 'Volume 2,' }).click();
		},
		shown: '1 volume selezionato'
	},
	'the replies to a post': {
		async open(page) {
			await page.goto('/community');
			await page
				.getByRole('button', { name: /^Risposte/ })
				.first()
				.click();
		},
		shown: 'Rispondi',
		call: '/subthreads/all'
	},
	'a report': {
		async open(page) {
			await page.goto('/community');
			await page.getByRole('button', { name: 'Segnala' }).first().click();
		},
		shown: 'Perché vuoi segnalarlo?'
	},
	purchases: {
		open: '/profile/@lettore/transactions',
		shown: 'Cuore a bassa batteria',
		call: '/payments/transactions/volumes'
	},
	'purchases of coins': {
		open: '/settings/purchases?tab=coin',
		shown: 'Android',
		call: '/payments/transactions/coins'
	},
	'a purchase': {
		async open(page) {
			await page.goto('/profile/@lettore/transactions');
			await page.locator('article').getByRole('button').first().click();
		},
		shown: 'Chiedi il rimborso',
		call: '/payments/transactions/volumes'
	},
	'a refund': {
		async open(page) {
			await page.goto('/profile/@lettore/transactions');
			await page.locator('article').getByRole('button').first().click();
			await page.getByRole('button', { name: 'Chiedi il rimborso' }).click();
		},
		shown: 'Perché vuoi il rimborso?'
	},
	'the kinds of purchases': { open: '/settings/purchases', shown: 'Coupon' },
	coupons: {
		open: '/settings/purchases?tab=coupons',
		shown: 'Sconto del 25%',
		call: '/coupons/mine'
	},
	'the user’s referral code': {
		open: '/settings/referral',
		shown: 'LETTORE24',
		call: '/users/referral'
	},
	'the packages of coins': {
		open: (page) => openFromHeader(page, 'Portafoglio'),
		shown: 'Leggenda',
		call: '/wallets/packages'
	},
	'the way to pay': {
		async open(page) {
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: /^Eroe/ }).click();
			await page.getByRole('button', { name: 'Continua' }).click();
		},
		shown: 'Scegli come pagare'
	},
	'the choice of a payment': {
		async open(page) {
			await openFromHeader(page, 'Portafoglio');
			await page.getByRole('button', { name: /^Eroe/ }).click();
		},
		shown: 'Come vuoi pagare?'
	},
	'the subscription’s collection': {
		open: '/collections/subscription',
		shown: 'Come attivo l’abbonamento?'
	},
	'the plans': {
		open: '/collections/subscription/redirect?type=discover',
		shown: 'Il lettore',
		call: '/subscription/available'
	},
	'the recap of a plan': {
		async open(page) {
			await page.goto('/collections/subscription/redirect?type=discover');
			await page.getByRole('button', { name: '€ 199,90' }).click();
			await page.getByRole('button', { name: 'Abbonati' }).first().click();
			await page.getByRole('button', { name: 'Continua' }).click();
		},
		shown: 'Scegli come pagare'
	},
	'a newly purchased plan': {
		async open(page) {
			await page.goto('/collections/subscription/redirect?type=discover');
			await page.getByRole('button', { name: '€ 199,90' }).click();
			await page.getByRole('button', { name: 'Abbonati' }).first().click();
			await (await openPayment(page)).getByRole('button', { name: 'Paga' }).click();
		},
		shown: 'Inizia subito a leggere!'
	},
	'the end of a subscription': {
		async open(page, service) {
			await signInAs(page, service, 'abbonato');
			await page.goto('/collections/subscription/redirect?type=cancel');
		},
		guest: true,
		shown: 'Vuoi davvero disdire?'
	},
	'the subscription': {
		open: '/settings/subscriptions',
		shown: 'Il tuo abbonamento è scaduto',
		call: '/subscription/active'
	},
	'the changes of a subscription': {
		open: manageSubscription,
		guest: true,
		shown: 'Cosa vuoi fare?'
	},
	'the period of a subscription': {
		async open(page, service) {
			await manageSubscription(page, service);
			await page.getByRole('button', { name: 'Cambia periodo' }).click();
		},
		guest: true,
		shown: 'Il tuo piano'
	},
	'the payment of a subscription': {
		async open(page, service) {
			await manageSubscription(page, service);
			await page.getByRole('button', { name: 'Cambia metodo' }).click();
		},
		guest: true,
		shown: 'Scegli il nuovo metodo'
	},
	'the reactivation of a subscription': {
		async open(page, service) {
			await manageSubscription(page, service);
			await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
			await expect(page.getByRole('dialog')).toBeHidden();
			await page.getByRole('button', { name: 'Disdici abbonamento' }).click();
			await page.getByText('Abbonamento disdetto').waitFor();
			await page.goto('/settings/subscriptions');
			await page.getByRole('button', { name: 'Riattiva abbonamento' }).click();
		},
		guest: true,
		shown: 'Riattiva lo stesso piano'
	},
	'the downloads': { open: '/download', shown: 'Capitan Ritardo', call: '/library/digital' },
	'the chapters to download': {
		open: '/download?serie=capitan-ritardo',
		shown: 'Conta fino a sette',
		call: '/main/v1/series/capitan-ritardo'
	},
	'the chapters on the device': {
		async open(page) {
			await page.goto('/download?serie=capitan-ritardo');
			await page.getByRole('button', { name: 'Scarica: Capitolo 1' }).click();
			await page.getByRole('img', { name: 'Scaricato' }).waitFor();
			await page.goto('/library/download');
			await page.getByRole('link', { name: 'Capitan Ritardo' }).click();
			await page.getByRole('button', { name: 'Volume 1' }).click();
			await page.getByRole('button', { name: 'Modifica' }).click();
		},
		shown: 'Conta fino a sette'
	},
	'the roles': { open: '/settings/roles', shown: 'Diventa staffer' },
	'the linked accounts': {
		open: '/settings/sync-account',
		shown: 'Collega',
		call: '/users/socials'
	},
	'the partner’s account': {
		async open(page, service) {
			await signInAs(page, service, 'ondina');
			await page.goto('/settings/sync-account');
			await page.getByRole('button', { name: 'Collega Mirovale' }).click();
		},
		guest: true,
		shown: 'Usa le credenziali'
	},
	'the change of the password': {
		async open(page) {
			await page.goto('/settings/security');
			await page.getByRole('button', { name: 'Cambia password' }).click();
		},
		shown: 'Password attuale'
	},
	'the change of the email address': {
		async open(page) {
			await page.goto('/settings/modify-profile');
			await page.getByRole('button', { name: 'lettore@example.com' }).click();
		},
		shown: 'Nuova email'
	},
	'the deletion of the account': {
		async open(page) {
			await page.goto('/settings');
			await page.getByRole('button', { name: 'Elimina account' }).click();
		},
		shown: 'Non potrai tornare indietro',
		call: '/users/lettore/library/digital'
	},
	'the news of an update': {
		async open(page) {
			await page.goto('/settings/updates');
			await page.getByRole('button', { name: '0001' }).click();
		},
		shown: 'Arrivano i VovUrid'
	},
	'the storage': { open: '/settings/download', shown: 'Disponibile' },
	'the page of a series': {
		open: SERIE,
		shown: 'Continua a leggere',
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare'
	},
	'volumes on a series’ page': {
		async open(page) {
			await page.goto(SERIE);
			await page.getByRole('tab', { name: 'Volumi' }).click();
		},
		shown: 'Volume 3',
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare'
	},
	'a series’ board': {
		open: `${SERIE}?communityTab=board`,
		shown: 'Colonna sonora per la lettura',
		call: '/comments/all'
	},
	'reviews on a series’ page': {
		open: `${SERIE}?communityTab=reviews`,
		shown: 'La migliore copertina',
		call: '/reviews/all'
	},
	'discussions on a series’ page': {
		open: `${SERIE}?communityTab=comments`,
		shown: 'Volume 4',
		call: '/discussions/all'
	},
	'comments on a series': {
		open: `${SERIE}/community`,
		shown: 'Ho iniziato a leggerlo',
		call: '/comments/all'
	},
	'the writing of a comment on a series': {
		async open(page) {
			await page.goto(`${SERIE}/community`);
			await page.getByRole('button', { name: 'Di’ la tua' }).click();
		},
		shown: 'Lascia un commento veloce'
	},
	'a series’ characters': {
		open: `${SERIE}/characters`,
		shown: 'Zio Branzo',
		call: '/characters/all'
	},
	'a series’ adaptations': {
		open: '/serie/corso-di-volo-per-pinguini/other-media',
		shown: 'Corso di volo per pinguini: il film',
		call: '/main/v1/series/corso-di-volo-per-pinguini'
	},
	'a series’ advices': {
		open: `${SERIE}/advices`,
		shown: 'Utile',
		call: '/main/v1/series/la-panetteria-in-fondo-al-mare/advices'
	},
	'a series’ playlists': {
		open: `${SERIE}/playlists`,
		shown: 'Da leggere sotto le coperte',
		call: '/playlists/series'
	},
	'the choice of series to advise': {
		async open(page) {
			await page.goto('/serie/la-panetteria-in-fondo-al-mare/advices');
			await page.getByRole('button', { name: 'Consiglia serie simili' }).click();
		},
		shown: 'Le serie che consigli'
	},
	'the own profile': { open: '/profile', shown: 'Ultime recensioni' },
	'another user’s profile': {
		open: '/profile/@ondina',
		shown: 'Serie preferite',
		call: '/main/v1/users/ondina'
	},
	friends: {
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: /Amici$/ }).click();
		},
		shown: '@balena_azzurra',
		call: '/users/lettore/friends'
	},
	'a private profile': { open: '/profile/@silenzio_in_sala', shown: 'Questo profilo è privato' },
	'friend requests': {
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: /Amici$/ }).click();
			await page.getByRole('tab', { name: /Richieste/ }).click();
		},
		shown: '@miele_e_mecha',
		call: '/users/friend/received'
	},
	characters: { open: '/catalog/characters', shown: 'Agata', call: '/characters/all' },
	'the support': { open: '/support', shown: 'Segnala un problema' },
	'the contact form for guests': {
		open: '/contact-us',
		guest: true,
		shown: 'Invia messaggio'
	},
	'a request to the support': { open: '/support/missing', shown: 'Tipologia' },
	'the request for a role': { open: '/support/become-staffer', shown: 'Chi è lo staffer?' },
	tickets: { open: '/profile/tickets', shown: 'Ottima idea', call: '/main/v1/tickets' },
	'a ticket': {
		async open(page) {
			await page.goto('/support/tickets');
			await page.getByRole('button', { name: /Bug Risposto/ }).click();
		},
		shown: 'Intanto leggo in verticale',
		call: '/main/v1/tickets'
	},
	questions: { open: '/support/faq', guest: true, shown: 'Le più lette' },
	'the “about us” page': { open: '/support/who-we-are', shown: 'I nostri impegni' },
	'the image credits': { open: '/support/documentation', shown: 'Personaggi' },
	settings: { open: '/settings', shown: 'Elimina account' },
	'the notification settings': {
		async open(page) {
			await page.goto('/settings/notifications');
			await page.getByRole('button', { name: 'Personalizza' }).first().click();
		},
		shown: 'Richieste di amicizia'
	},
	'the followed series': {
		open: '/settings/interests',
		shown: 'Non seguire',
		call: '/calendar/interests'
	},
	'the preferences': { open: '/settings/preferences', shown: 'Mostra sul profilo' },
	'the own profile’s texts': { open: '/settings/modify-profile', shown: 'Non modificabile' },
	'all settings of the profile': { open: '/profile/settings', shown: 'Tipo di profilo' },
	'the account’s history': {
		open: '/profile/settings?tab=system',
		shown: 'Hai aperto un nuovo ticket',
		call: '/users/lettore/activities'
	},
	'an earlier ban': {
		async open(page) {
			await page.goto('/profile/settings?tab=system');
			await page.getByRole('button', { name: /bannato/ }).click();
		},
		shown: 'Durata'
	},
	'the terms': { open: '/settings/documentation/terms', shown: 'Articolo 21' },
	'the cookies': { open: '/settings/documentation/cookie', shown: 'Cookie tecnici' },
	'a user’s activities': {
		open: '/profile/@lettore/activities',
		shown: 'Hai recensito',
		call: '/users/lettore/activities'
	},
	'a user’s reviews': {
		open: '/profile/@lettore/contributions?tab=reviews',
		shown: 'Nonna Dinamite',
		call: '/users/lettore/reviews'
	},
	'the user’s system activities': {
		async open(page) {
			await page.goto('/settings/activities');
			await page.getByText('Attività di sistema').click();
		},
		shown: 'Hai aperto un nuovo ticket',
		call: '/users/lettore/activities'
	},
	'the order of favourite series': {
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: 'Modifica: Serie preferite' }).click();
		},
		shown: 'Trascina le copertine'
	},
	'the choice of favourite series': {
		async open(page) {
			await page.goto('/profile/@lettore');
			await page.getByRole('button', { name: 'Modifica: Serie preferite' }).click();
			await page.getByRole('button', { name: 'Aggiungi serie' }).click();
		},
		shown: 'Capitan Ritardo'
	},
	'the playlists': {
		open: '/catalog/playlists',
		shown: 'Battute a raffica',
		call: '/search/playlists'
	},
	'the user’s playlists': {
		open: '/library/playlist',
		shown: 'Comfort comics',
		call: '/playlists/user/lettore'
	},
	'a playlist': { open: (page) => openPlaylist(page), shown: 'Quando piove dentro.' },
	'a playlist in the library': {
		open: (page) => openPlaylist(page, '/library/playlist'),
		shown: 'Quando piove dentro.'
	},
	'another user’s playlist': {
		async open(page) {
			await page.goto('/catalog/playlists');
			await page.getByRole('button', { name: 'Altri mondi' }).first().click();
		},
		shown: "L'ispettore Ginepro",
		call: '/main/v1/playlists/'
	},
	'the choice of a playlist’s series': {
		async open(page) {
			await openPlaylist(page);
			await page.getByRole('button', { name: 'Aggiungi una serie' }).click();
		},
		shown: 'Riepilogo (22)'
	},
	'a playlist’s statistics': {
		async open(page) {
			await openPlaylist(page);
			await page.getByRole('button', { name: 'Opzioni' }).click();
			await page.getByRole('button', { name: 'Statistiche' }).click();
		},
		shown: 'Avventura'
	},
	'the playlists for a series': {
		async open(page) {
			const serie = await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			await serie.getByRole('button', { name: 'Playlist', exact: true }).click();
		},
		shown: 'Comfort comics',
		call: '/playlists/user/lettore'
	},
	'a new playlist': {
		async open(page) {
			await page.goto('/library/playlist');
			await page.getByRole('button', { name: 'Crea playlist' }).click();
		},
		shown: 'Carica una foto'
	},
	'the sign-in popup': {
		open: tapFrom('/menu', 'Accedi'),
		guest: true,
		shown: 'Password dimenticata?'
	},
	'the confirmation of signing out': {
		open: tapFrom('/menu', 'Logout'),
		shown: 'Vuoi davvero uscire?'
	},
	'pictures at full size': {
		async open(page) {
			await page.goto('/serie/giardinaggio-per-mostri-gentili?communityTab=board');
			await tapAll(page, 'Apri l’immagine 1');
			await page.getByRole('dialog', { name: 'Galleria' }).waitFor();
		},
		shown: 'Disegnato Margherita'
	},
	'a series in the library': {
		open: tapInSerie('Libreria'),
		shown: 'Segui una serie e ti avvisiamo noi'
	},
	'the reading status': { open: tapInSerie(/^(In lettura|In corso)/), shown: 'Abbandonata' },
	'the volumes’ covers': { open: tapFrom(SERIE, 'Menù', 'Galleria'), shown: 'Galleria' },
	'the board popup of a series': { open: tapInSerie('Bacheca'), shown: 'Filtri' },
	'the tags of a board': { open: tapInSerie('Bacheca', 'Filtri'), shown: 'Filtra per tag' },
	'the removal of a vote': {
		async open(page) {
			await openSerie(page, 'capitan-ritardo', 'Capitan Ritardo');
			for (const vote of ['8', '0']) {
				await tapAll(page, /^Voto/);
				await page.getByRole('slider').fill(vote);
				await tapAll(page, 'Vota');
			}
		},
		shown: 'Vuoi davvero cancellare'
	},
	'the menu of a series': { open: tapFrom(SERIE, 'Menù'), shown: 'Condividi' },
	'a series to share': { open: tapFrom(SERIE, 'Menù', 'Condividi'), shown: 'Condividi con' },
	'a series to share with a friend': {
		open: tapFrom(SERIE, 'Menù', 'Condividi', 'Amici'),
		shown: 'Seleziona un amico'
	},
	'the removal of a series': {
		open: tapFrom(SERIE, 'Menù', 'Rimuovi dalla libreria'),
		shown: 'Digitale'
	},
	'the explanation of following': {
		open: tapFrom(SERIE, /^Segui: /),
		shown: 'Quando esce qualcosa di nuovo'
	},
	'the options of a series in progress': {
		open: tapFrom('/home', /^Opzioni: /),
		shown: 'Scheda della serie'
	},
	'the removal of a series in progress': {
		open: tapFrom('/home', /^Opzioni: /, 'Rimuovi'),
		shown: 'Togli dalle letture in corso'
	},
	'the criterion of a ranking': {
		open: tapFrom('/catalog/ranking', /^Classifica per/),
		shown: 'Editore'
	},
	'the publishers of a ranking': {
		async open(page) {
			await page.goto('/catalog/ranking');
			await page.getByRole('button', { name: 'Globale' }).click();
			await page.getByRole('tab', { name: 'Editore' }).click();
		},
		shown: 'Casa Lanterna',
		call: '/search/editors'
	},
	'the filters of the search': {
		open: tapFrom('/advanced-search', 'Ricerca avanzata'),
		shown: 'Categorie'
	},
	'the filters of a collection': {
		open: tapFrom('/collections/manga', 'Ricerca avanzata'),
		shown: 'Mi interessano solo i fumetti'
	},
	'the series filter of discussions': {
		async open(page) {
			await page.goto('/community');
			await page.getByRole('tab', { name: 'Discussioni' }).click();
			await tapAll(page, 'Filtra per serie');
		},
		shown: 'Filtra per serie'
	},
	'the library’s menu': { open: tapFrom('/library', 'Opzioni'), shown: 'Sul dispositivo' },
	'the library’s initial view': {
		open: tapFrom('/library', 'Opzioni', 'Personalizza'),
		shown: 'All’apertura mostra'
	},
	'the library’s statistics popup': {
		open: tapFrom('/library', 'Opzioni', 'Statistiche'),
		shown: 'Volumi acquistati'
	},
	'the reading statuses in the library': {
		open: tapFrom('/library', 'Opzioni', 'Stati di lettura'),
		shown: 'Stati di lettura'
	},
	'the library’s symbols': {
		open: tapFrom('/library', 'Opzioni', 'Cosa significano'),
		shown: 'Cosa significano'
	},
	'the deletion of downloads': {
		async open(page) {
			await tapFrom('/download?serie=capitan-ritardo', 'Scarica: Capitolo 1')(page);
			await page.getByRole('img', { name: 'Scaricato' }).waitFor();
			await tapFrom('/settings/download', 'Elimina tutti i download')(page);
		},
		shown: 'Conferma'
	},
	'a download while another device is in use': {
		async open(page, service) {
			await service.readElsewhere();
			await tapFrom('/download?serie=capitan-ritardo', 'Scarica: Capitolo 1')(page);
		},
		shown: 'Leggi qui'
	},
	'a chapter open on another device': {
		async open(page, service) {
			await service.readElsewhere();
			await skipGuide(page);
			await page.goto(`${CHAPTER}/3/reader`);
		},
		shown: 'Leggi qui'
	},
	'too many devices': {
		async open(page, service) {
			await service.readElsewhere();
			await skipGuide(page);
			const body = 'SESSION_ERROR.TOO_MANY_RESET';
			await service.answer({ path: '/reset/reader', status: 429, body });
			await tapFrom(`${CHAPTER}/3/reader`, 'Leggi qui')(page);
		},
		shown: 'Hai cambiato dispositivo'
	},
	'the deletion of a comment': {
		open: writeComment('Cancella'),
		shown: 'Vuoi davvero cancellare'
	},
	'a comment in full': {
		open: tapFrom(`${SERIE}/community`, /^Commento: @/),
		shown: 'Stato'
	},
	'a comment to share': {
		open: tapFrom(`${SERIE}/community`, 'Condividi'),
		shown: 'Copia il link'
	},
	'the guide to reviews': {
		async open(page) {
			await openReviews(page);
			await tapAll(page, 'Scrivi una recensione', 'Come scrivere una recensione');
		},
		shown: 'Come scrivere una recensione'
	},
	'an unpublished review': {
		async open(page) {
			await openReviews(page);
			await tapAll(page, 'Scrivi una recensione');
			await page.getByLabel('Titolo').fill('Mai in orario');
			await tapAll(page, 'Chiudi');
		},
		shown: 'Vuoi uscire senza pubblicare?'
	},
	'the report of a review': {
		async open(page) {
			await openReviews(page);
			await tapAll(page, 'Medicina per le giornate storte', 'Menù', 'Segnala');
		},
		shown: 'Perché vuoi segnalarlo?'
	},
	'the deletion of a review': {
		async open(page) {
			await page.goto('/profile/@lettore/contributions?tab=reviews');
			await page.locator('article').getByRole('button').first().click();
			await tapAll(page, 'Menù', 'Cancella');
		},
		shown: 'Vuoi davvero cancellare'
	},
	'the change of a review': {
		async open(page) {
			await page.goto('/profile/@lettore/contributions?tab=reviews');
			await page.locator('article').getByRole('button').first().click();
			await tapAll(page, 'Menù', 'Modifica');
		},
		shown: 'Il tuo voto'
	},
	'the reasons for a refund': {
		async open(page) {
			await page.goto('/profile/@lettore/transactions');
			await page.locator('article').getByRole('button').first().click();
			await tapAll(page, 'Chiedi il rimborso', 'Scegli un motivo');
		},
		shown: 'Non mi serve più'
	},
	'a requested refund': { open: askRefund(), shown: 'Richiesta inviata' },
	'the recap of a refund': { open: askRefund('Vedi il riepilogo'), shown: 'Richiesta in attesa' },
	'the code for deleting the account': {
		open: tapFrom('/settings', 'Elimina account', 'Prosegui'),
		shown: 'Inserisci il codice'
	},
	'a deleted account': {
		async open(page) {
			await tapFrom('/settings', 'Elimina account', 'Prosegui')(page);
			await page.getByLabel('Inserisci il codice').fill('123456');
			await tapAll(page, /^Elimina$/);
		},
		shown: 'Account eliminato'
	},
	'the profile of a user who isn’t a friend': {
		open: '/profile/@umberto_umlaut',
		shown: 'Aggiungi'
	},
	'the removal of a friend': {
		open: tapFrom('/profile/@ondina', 'Siete amici'),
		shown: 'dagli amici?'
	},
	'the choice of characters': {
		open: tapFrom('/profile/@lettore', 'Modifica: Personaggi preferiti', 'Aggiungi personaggi'),
		shown: 'Agata',
		call: '/characters/all'
	},
	'a playlist’s menu': { open: openPlaylistMenu(), shown: 'Duplica' },
	'a playlist’s texts': { open: openPlaylistMenu('Modifica'), shown: 'Modifica playlist' },
	'the copy of a playlist': { open: openPlaylistMenu('Duplica'), shown: 'Vuoi duplicare' },
	'a playlist to share': { open: openPlaylistMenu('Condividi'), shown: 'Copia il link' },
	'the deletion of a playlist': {
		open: openPlaylistMenu('Elimina'),
		shown: 'Vuoi davvero eliminare'
	},
	'an announcement': {
		open: tapFrom('/calendar?tab=extra', /Tre nuove serie/),
		shown: 'Una saga di mare'
	},
	'an adaptation': {
		open: tapFrom('/calendar?tab=extra', /Primo trailer/),
		shown: 'Primo trailer'
	},
	'a series’ film': {
		open: tapFrom('/serie/corso-di-volo-per-pinguini/other-media', /il film/),
		shown: 'Corso di volo per pinguini: il film'
	},
	'the company’s commitments': {
		open: tapFrom('/support/who-we-are', 'I nostri impegni'),
		shown: 'nel rispetto di chi le crea'
	},
	'the gift offered to guests': {
		async open(page) {
			await page.addInitScript(() => {
				localStorage['CapacitorStorage.dontShowAnymore'] = '[]';
			});
			await page.goto('/home');
		},
		guest: true,
		shown: 'Un regalo per te'
	},
	'the registration’s password step': {
		async open(page) {
			await page.goto('/register');
			await giveEmail(page);
		},
		guest: true,
		shown: 'Almeno 6 caratteri',
		call: '/register/check'
	},
	'the terms opened during registration': {
		async open(page) {
			await page.goto('/register');
			await giveEmail(page);
			await givePassword(page);
			await tap(page, 'Termini e condizioni');
		},
		guest: true,
		shown: 'Oggetto del contratto'
	},
	'a referral code during registration': {
		async open(page) {
			await page.goto('/register');
			await giveEmail(page);
			await givePassword(page);
			await tapAll(page, 'Hai un codice amico?');
		},
		guest: true,
		shown: 'Inseriscilo qui'
	},
	'the gift after registration': {
		async open(page) {
			await page.goto('/register');
			await register(page);
			await typeCode(page, '123456');
			await tap(page, 'Avanti');
		},
		guest: true,
		shown: 'Congratulazioni!'
	},
	'the explanation of a genre': {
		open: tapFrom('/welcome', 'Inizia', 'Informazioni: Graphic Novel'),
		shown: 'Serie popolari'
	},
	'the explanation of Simulpub': {
		async open(page) {
			await openSerie(page, 'club-di-nuoto-per-fantasmi', 'Club di nuoto per fantasmi');
			await tapAll(page, 'Mostra informazioni');
		},
		shown: 'in contemporanea'
	},
	'an unreleased volume': {
		async open(page) {
			await openSerie(page, 'nonna-dinamite', 'Nonna Dinamite');
			await tapAll(page, /Vol. 4/);
		},
		shown: 'Non ancora uscito'
	},
	'the change of a post': { open: writePost('Modifica'), shown: 'Titolo del post' },
	'the editing of a post from its replies': {
		async open(page, service) {
			await writePost('Risposte: 0')(page, service);
			await page.getByRole('dialog').getByRole('button', { name: 'Modifica' }).click();
		},
		shown: 'Titolo del post'
	},
	'a playlist’s followers': {
		open: tapFrom('/catalog/playlists', 'Battute a raffica', /^Follower/),
		shown: '@petra_pixel',
		call: '/main/v1/playlists/'
	},
	'a user’s short profile': {
		async open(page) {
			await tapFrom('/profile/@lettore/activities', 'Filtri')(page);
			await page.getByRole('checkbox', { name: 'Amicizie' }).check();
			await tapAll(page, 'Applica', /^\d.* Hai fatto amicizia/);
		},
		shown: 'Profilo'
	},
	'a volume received as a gift': {
		open: tapFrom('/profile/@lettore/activities', /Hai ricevuto 1 volume/),
		shown: 'signor_inchiostro'
	},
	'the sort order of a user’s reviews': {
		open: tapFrom('/profile/@lettore/contributions?tab=reviews', /^Ordina per/),
		shown: 'Ordina per'
	},
	'the order of publishers': {
		open: tapFrom('/catalog/editors', 'A - Z'),
		shown: 'Ordina per'
	},
	'an unknown URL': { open: '/nowhere', shown: 'Nessun risultato' }
} satisfies Record<string, Screen>;
