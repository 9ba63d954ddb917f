import type { Account, User } from '../accounts/model.ts';
import { hashPassword } from '../accounts/passwords.ts';
import { daysFromNow } from '../clock.ts';
import { findUser, idOf, type State } from '../state.ts';
import { dice } from './dice.ts';

export const demoPassword = 'Fumetti123';
const demoHash = hashPassword(demoPassword);

const people: [username: string, bio: string][] = [
	['lettore', 'Leggo in piedi sul tram e seduto ovunque. Colleziono finali felici.'],
	['abbonato', "Un volume al giorno, e il dottore me l'ha pure consigliato."],
	['nuovo', ''],
	['balena_azzurra', 'Scrivo recensioni più lunghe dei volumi.'],
	['signor_inchiostro', 'Disegno male, leggo benissimo.'],
	['zia_graphicnovel', 'Sessantatré anni, quattromila albi, una libreria che cigola.'],
	['kenji_di_latina', 'Manga, focaccia e treni in ritardo.'],
	['marta_vignette', 'Cerco storie con draghi gentili.'],
	['paolo_spoiler', 'Vi giuro che questa volta non dico niente.'],
	['la_nuvoletta', 'Parlo solo in corsivo.'],
	['capitan_divano', 'Il mio superpotere è rimandare.'],
	['ondina', 'Mare, gatti, drammi familiari a fumetti.'],
	['teo_vertical', "Webcomic con una mano, caffè con l'altra."],
	['nonno_nerd', 'Ai miei tempi i supereroi avevano il cappello.'],
	['sara_senpai', 'Amo i personaggi secondari.'],
	['ventitre_pagine', 'Se supera le ventitré pagine, piango.'],
	['luce_rossa', 'Horror prima di dormire. Poi non dormo.'],
	['gigi_edicola', ''],
	['fragola_noir', 'Delitti, pioggia e lattine vuote.'],
	['dr_balloon', 'Specialista in onomatopee.'],
	['miele_e_mecha', 'Robot giganti con sentimenti enormi.'],
	['ultimo_banco', 'Leggevo sotto il banco. Adesso sotto la scrivania.'],
	['cosimo_sugli_alberi', 'Connessione pessima, vista ottima.'],
	['ale_tavole', 'Colleziono tavole originali e multe della biblioteca.'],
	['petra_pixel', 'Sfumature, retini, polpastrelli blu.'],
	['ronin_di_provincia', 'Senza padrone e senza parcheggio.'],
	['bibi_bibliotecaria', 'Sì, si può mangiare. No, non sopra il volume tre.'],
	['umberto_umlaut', ''],
	['stella_variant', 'Solo copertine variant. Le storie dopo.'],
	['giga_gabbiano', 'Rubo patatine e cliffhanger.'],
	['moka_e_manhwa', 'Un episodio a tazzina.'],
	['redazione_vorlan', 'Novità, consigli e qualche refuso.'],
	['silenzio_in_sala', 'Profilo privato: sto leggendo.'],
	['troll_sospeso', '']
];

const privateProfiles = new Set(['silenzio_in_sala', 'umberto_umlaut', 'la_nuvoletta']);

const notificationSettings = () => ({
	friends: { recommendations: true, requests: true, gifts: true },
	community: { discussions: true, shares: true, reactions: false },
	calendar: { releases: true, events: false, announcements: true, adaptations: true }
});

export function makeUser(username: string, email: string): User {
	return {
		_id: idOf(`user ${email}`),
		username,
		email,
		profileImage: '',
		coverImage: '',
		bio: '',
		role: 'user',
		hasPassword: true,
		signUpDate: daysFromNow(0),
		lastActivity: daysFromNow(0),
		giftsEnabled: true,
		settings: {
			newsletter: false,
			privateProfile: false,
			showFavoriteSeries: true,
			showFavoriteCharacters: true,
			showLatestReviews: true,
			notifications: notificationSettings()
		},
		favoriteSeries: [],
		favoriteCharacters: []
	};
}

export function makeAccount(userId: string, password: string): Account {
	return {
		userId,
		password,
		verified: true,
		temporaryEmail: '',
		providers: {},
		devices: [],
		welcomed: true
	};
}

export function seedUsers(state: State): void {
	for (const [username, bio] of people) {
		const luck = dice(`user ${username}`);
		const user = makeUser(username, `${username}@example.com`);
		const fresh = username === 'nuovo';
		Object.assign(user, {
			bio,
			profileImage: fresh ? '' : `/images/avatars/${username}.webp`,
			coverImage: luck.chance(50) && !fresh ? `/images/banners/${username}.webp` : '',
			birthday: `${luck.between(1958, 2006)}-0${luck.between(1, 9)}-1${luck.between(0, 9)}`,
			signUpDate: daysFromNow(fresh ? -1 : -luck.between(60, 1900)),
			lastActivity: daysFromNow(-luck.next() * 30),
			favoriteSeries: fresh ? [] : luck.some(state.series.slice(0, 60), 6).map((s) => s.pathName),
			favoriteCharacters: fresh ? [] : luck.some(state.characters, 5).map((one) => one._id)
		});
		user.settings.privateProfile = privateProfiles.has(username);
		state.users.push(user);
		state.accounts.push(makeAccount(user._id, demoHash));
	}

	const reader = findUser(state, 'lettore')!;
	reader.location = 'Roccasalmastra';
	reader.settings.newsletter = true;
	state.accounts[0]!.providers = { mirovale: reader.email };
	findUser(state, 'redazione_vorlan')!.role = 'official';
	findUser(state, 'bibi_bibliotecaria')!.role = 'moderator';
	findUser(state, 'petra_pixel')!.role = 'artist';
	findUser(state, 'troll_sospeso')!.ban = {
		active: true,
		type: 'community',
		startDate: daysFromNow(-3),
		duration: '14 giorni',
		reason: 'Spoiler reiterati del finale di "Sette vedove e un tango".'
	};

	// User who signed up with Google and has no password.
	const social = state.accounts.find(({ userId }) => userId === findUser(state, 'ondina')!._id)!;
	Object.assign(social, { password: '', providers: { google: 'ondina@example.com' } });
	findUser(state, 'ondina')!.hasPassword = false;

	const unverified = state.accounts.find(
		({ userId }) => userId === findUser(state, 'ultimo_banco')!._id
	)!;
	unverified.verified = false;

	seedFriendships(state, reader);
}

function seedFriendships(state: State, reader: User): void {
	const connect = (from: string, to: string, accepted: boolean, days: number) =>
		state.friendships.push({
			_id: idOf(`friends ${from} ${to}`),
			from: findUser(state, from)!._id,
			to: findUser(state, to)!._id,
			accepted,
			createdAt: daysFromNow(-days)
		});
	const friends = people.slice(3, 17).map(([username]) => username);
	friends.forEach((name, index) => connect(reader.username, name, true, 20 + index * 31));
	connect('abbonato', 'lettore', true, 400);
	connect('lettore', 'dr_balloon', false, 2);
	connect('lettore', 'silenzio_in_sala', false, 5);
	connect('miele_e_mecha', 'lettore', false, 1);
	connect('cosimo_sugli_alberi', 'lettore', false, 3);
	connect('stella_variant', 'lettore', false, 9);
	people.slice(3, 30).forEach(([name], index) => {
		const other = people[3 + ((index * 7 + 5) % 27)]![0];
		const known = state.friendships.some(
			({ _id }) =>
				_id === idOf(`friends ${other} ${name}`) || _id === idOf(`friends ${name} ${other}`)
		);
		if (other !== name && !known) connect(name, other, true, 50 + index);
	});
}
