import { expect, faults, signInByForm, test, untilAnswered } from './app.ts';
import { openScreen, SCREENS, type Screen } from './screens.ts';

// Tests the screens without animations, like the accessibility tests.
test.use({ reducedMotion: 'reduce' });

/** Further screens and requests, which only these tests use. */
const FURTHER_SCREENS = {
	'the start': { ...SCREENS.home, open: '/', call: '/app/status' },
	'results of the advanced search': {
		open: '/advanced-search?search=la%20panetteria',
		shown: 'La panetteria in fondo al mare',
		call: '.json.gz'
	},
	'a ranking with an invalid query': {
		open: '/catalog/ranking?sort_field=nonsense&genre=Fantasy&genre=Fantasy',
		shown: 'La panetteria in fondo al mare',
		call: '.json.gz'
	},
	'series in progress': {
		...SCREENS['the library’s home'],
		shown: 'Cap. 5',
		call: '/library/ongoing'
	},
	'the cart’s suggestions': {
		...SCREENS['the cart'],
		shown: 'La panetteria in fondo al mare',
		call: '/users/wishlist/digital'
	},
	'the payments of a subscription': {
		...SCREENS['the subscription'],
		shown: 'Periodo:',
		call: '/payments/transactions/subscriptions'
	},
	'reviews on a profile': {
		...SCREENS['another user’s profile'],
		shown: 'Ultime recensioni',
		call: '/reviews/all'
	},
	'the home page after signing in': {
		async open(page) {
			await page.goto('/login');
			await signInByForm(page);
		},
		guest: true,
		shown: 'Scopri la serie',
		call: '/authentications/login'
	}
} satisfies Record<string, Screen>;

const screens = { ...SCREENS, ...FURTHER_SCREENS };
type ScreenName = keyof typeof screens;

/** New values for single fields of the response, by their path. */
type Patch = Record<string, unknown>;

/**
 * For each screen and faulty response: the expected text, and the name of the retry button that loads the
 * content afterwards.
 */
const cases: [
	screen: ScreenName,
	fault: keyof typeof faults | Patch,
	text?: string,
	retry?: string
][] = [
	['the start', 'refused'],
	['the start', 'unanswered'],
	['home', 'refused', 'Si è verificato un errore', 'Riprova'],
	['home', 'empty', 'Si è verificato un errore', 'Riprova'],
	['home', { carousels: [] }, 'Si è verificato un errore', 'Riprova'],
	['home', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['home', { 'carousels.2': null, 'carousels.4.carousel.series.0': null }],
	['a series', 'null', 'Si è verificato un errore'],
	['a series', 'unanswered', 'Si è verificato un errore'],
	['a series', { officialGroup: null, 'userData.lastRead': { volume: 77, chapter: 700, page: 3 } }],
	['the guide to the reader', 'too busy', 'Si è verificato un errore', 'Riprova'],
	['the guide to the reader', 'empty', 'Si è verificato un errore', 'Riprova'],
	['the guide to the reader', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the guide to the reader', { extra: null, 'pages.1': null }],
	['the guide to the reader', { pages: [] }, 'Si è verificato un errore', 'Riprova'],
	['notifications', "a gateway's page", 'Si è verificato un errore', 'Riprova'],
	['notifications', 'empty', 'Scopri cosa c’è di nuovo'],
	['notifications', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['notifications', { 'page.0': null, 'page.1.data': null, 'page.2.kind': 'unheard_of' }],
	['the search’s playlists', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the search’s playlists', { 'page.0': null, 'page.1.title': null }],
	['the cart', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the cart', 'empty', 'Il tuo carrello è vuoto'],
	['the cart', { '0.volumes.0.price': null, '0.volumes.1': null, '1.series': null }],
	['the wishlist', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the wishlist', { 'page.0': null, 'page.1.title': null, 'page.2.category': null }],
	['the wishlist’s volumes of a series', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the purchased series', 'empty', 'Non hai ancora acquistato volumi'],
	['the purchased series', { 'page.0': null, 'page.2.userData': null }],
	['results of the advanced search', 'refused'],
	['results of the advanced search', 'answered with a gateway’s page and status 200'],
	['results of the advanced search', 'unanswered'],
	['a ranking with an invalid query', 'empty'],
	['publishers', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['publishers', { 'page.0': null, 'page.1.name': null }],
	['a publisher', 'empty', 'Si è verificato un errore', 'Riprova'],
	['a publisher', { series: null, description: null }, 'Non abbiamo ancora informazioni'],
	['a collection', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a collection', { 'carousels.0': null, 'carousels.1.carousel': null }],
	['the library', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the library', 'empty', 'Non hai ancora serie digitali'],
	['the library', { 'page.0': null, 'page.2.title': null, 'page.3.userData': null }],
	['the library’s home', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the library’s home', { 'genres.0': null, 'genres.1.series': null }],
	['the library’s statistics', 'refused', 'Si è verificato un errore', 'Riprova'],
	['purchases', 'refused', 'Si è verificato un errore', 'Riprova'],
	['purchases', 'empty', 'Nessun risultato'],
	['purchases', { 'page.0': null, 'page.1.series': [], 'page.2.receiver': null }],
	['coupons', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the user’s referral code', 'refused', 'Qualcosa è andato storto', 'Ricarica'],
	['the user’s referral code', { users: null, totalUsers: null }],
	['the packages of coins', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the packages of coins', { 0: null, '1.name': null, '2.price': null }],
	['the plans', 'empty', 'Si è verificato un errore', 'Riprova'],
	['the plans', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the plans', { '1.plans.0': null, '1.plans.1.promo': null }],
	['the subscription', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the subscription', { '0.plan': null, '0.startDate': null, '0.gateway': null }],
	['the payments of a subscription', 'refused', 'Si è verificato un errore', 'Riprova'],
	[
		'the payments of a subscription',
		{ 'page.0': null, 'page.1.gateway': null, 'page.1.type': null }
	],
	['the downloads', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the downloads', 'empty', 'Ancora nessun acquisto'],
	['the downloads', { 'page.0': null, 'page.2.title': null, 'page.3.userData': null }],
	['the chapters to download', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the chapters to download', 'empty', 'Si è verificato un errore', 'Riprova'],
	['the chapters to download', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the chapters to download', { 'volumes.1': null, 'volumes.2.chapters': null, editors: null }],
	['characters', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['characters', { 'page.0': null, 'page.1.series': null }],
	['the page of a series', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	[
		'the page of a series',
		{ volumes: null, editors: null, officialGroup: null, 'userData.format': null }
	],
	['volumes on a series’ page', { 'volumes.0': null, 'volumes.2.chapters': null }],
	['a series’ characters', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a series’ advices', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a series’ advices', { 'page.1': null }],
	['a series’ playlists', 'empty', 'non è ancora in nessuna playlist'],
	['a series’ adaptations', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a series’ board', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a series’ board', 'empty', 'Inaugura la bacheca!'],
	['a series’ board', { 'page.0': null }],
	['reviews on a series’ page', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['discussions on a series’ page', 'refused', 'Si è verificato un errore', 'Riprova'],
	[
		'discussions on a series’ page',
		{ 'page.0': null, 'page.1.volume': null, 'page.1.group': null, 'page.2.members': null }
	],
	['comments on a series', 'refused', 'Si è verificato un errore', 'Riprova'],
	['comments on a series', { 'page.1': null, 'page.0.user': null, 'page.0.reactions': null }],
	['another user’s playlist', 'refused', 'Si è verificato un errore', 'Riprova'],
	['another user’s playlist', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	[
		'another user’s playlist',
		{ 'series.0': null, 'series.2.title': null, createdBy: null, followers: null }
	],
	['the playlists', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the playlists', { 'page.0': null, 'page.1.createdBy': null }],
	['the user’s playlists', 'empty', 'Al momento non ci sono playlist'],
	['the playlists for a series', 'refused', 'Non siamo riusciti a caricare', 'Riprova'],
	['reviews of a series', 'refused', 'Si è verificato un errore', 'Riprova'],
	['reviews of a series', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['reviews of a series', 'empty', 'Al momento non ci sono recensioni'],
	['reviews of a series', { 'page.0.series': null, 'page.1.user': null, 'page.1.reactions': null }],
	['tickets', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['tickets', 'empty', 'Non hai aperto nessun ticket'],
	['tickets', { 'page.0': null, 'page.2.messages': [], 'page.3.kind': null }],
	['another user’s profile', 'unanswered', 'Qualcosa è andato storto', 'Ricarica'],
	[
		'another user’s profile',
		{ activity: null, overview: null, 'favoriteSeries.0': null, 'favoriteCharacters.0': null }
	],
	['reviews on a profile', 'refused', '2 Recensioni'],
	['reviews on a profile', { 'page.0': null, 'page.1.series': null }],
	['friends', 'refused', 'Si è verificato un errore', 'Riprova'],
	['friends', 'empty', 'Non hai ancora aggiunto amici'],
	['friends', { 'page.0.username': null, 'page.2': null, 'page.3.profileImage': null }],
	['a user’s activities', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['a user’s activities', 'empty', 'Nessun risultato'],
	[
		'a user’s activities',
		{ 'page.0': null, 'page.1.content': null, 'page.2.content.series': null, 'page.3.user': null }
	],
	['the user’s system activities', 'refused', 'Si è verificato un errore', 'Riprova'],
	[
		'the user’s system activities',
		{ 'page.0.content.info': '{', 'page.2.content': {}, 'page.3.createdAt': null }
	],
	['a user’s reviews', 'refused', 'Si è verificato un errore', 'Riprova'],
	['a user’s reviews', { 'page.1.series': null, 'page.2.user': null, 'page.3.reactions': null }],
	['the choice of characters', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the choice of characters', { 'page.0': null, 'page.1.name': null }],
	['the welcome’s questions', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the welcome’s questions', 'unanswered', 'Si è verificato un errore', 'Riprova'],
	['the welcome’s questions', { 0: null, '1.name': null, '2.image': null }],
	['the linked accounts', 'refused', 'Si è verificato un errore', 'Riprova'],
	['the linked accounts', 'empty'],
	['the deletion of the account', 'refused'],
	['the deletion of the account', 'empty'],
	['the deletion of the account', { 'page.0': null, 'page.1.coverImage': null }],
	['the registration’s password step', 'too busy', 'Si è verificato un errore', 'Registrati'],
	['the registration’s password step', 'unanswered', 'Sei offline', 'Registrati'],
	[
		'the home page after signing in',
		'answered with an error and status 200',
		'Si è verificato un errore',
		'Accedi'
	],
	['the home page after signing in', 'cut off', 'Sei offline', 'Accedi'],
	['the home page after signing in', 'unanswered', 'Sei offline', 'Accedi'],
	['the home page after signing in', { 'user.favoriteSeries.0': null }],
	['the season’s challenges', 'refused', 'Opss...', 'Riprova'],
	['the season’s challenges', 'null', 'Opss...', 'Riprova'],
	['the season’s challenges', { events: null, specialRewards: null, theme: null }]
];

/** Screens without lists. */
const LISTLESS: ScreenName[] = [
	'the home page after signing in',
	'the registration’s password step',
	'the guide to the reader'
];

for (const screen of Object.keys(screens) as ScreenName[]) {
	const { call }: Screen = screens[screen];
	if (call && !LISTLESS.includes(screen))
		cases.push([screen, 'with duplicate and incomplete records']);
}

/** Texts that malformed records must not produce. */
const NO_WORDS = /\b(NaN|undefined|Invalid Date)\b/;

/** Longer than the timeouts of all tested requests, as "mm:ss". */
const PATIENCE = '00:40';

for (const [screen, fault, text, retry] of cases) {
	const isPatch = typeof fault === 'object';
	const name = isPatch ? `with ${JSON.stringify(fault)}` : fault;
	test(`${screen}: request ${name}`, async ({ page, service }) => {
		const { call = '', shown }: Screen = screens[screen];
		const rule = isPatch ? { patch: fault } : faults[fault];
		await service.answer({ path: call, times: 99, ...rule });
		if (fault === 'unanswered') await page.clock.install();
		const asked = page.waitForRequest((request) => request.url().includes(call));
		await openScreen(screens[screen], page, service);
		if (fault === 'unanswered') {
			await asked;
			// Advances the clock repeatedly, since another component's request may have to time out first. Each
			// attempt waits longer, because advancing the clock also times out repeated requests.
			let look = 500;
			await expect(async () => {
				await page.clock.fastForward(PATIENCE);
				await expect(page.getByText(text ?? shown).first()).toBeVisible({ timeout: (look *= 2) });
			}).toPass();
		} else {
			// The text may be visible before the response arrives.
			await untilAnswered(page, asked);
		}
		await expect(page.getByText(text ?? shown).first()).toBeVisible();
		expect(await page.locator('body').innerText()).not.toMatch(NO_WORDS);
		if (retry) {
			await service.recover();
			// Other requests may have timed out as well, so there can be several retry buttons.
			await page.getByRole('button', { name: retry }).first().click();
			await expect(page.getByText(shown).first()).toBeVisible();
		}
	});
}
