/*
 * Holds the publishers' names and descriptions and turns them into Editor records. The larger
 * publishers and the small presses are in separate tables: makeEditors merges both, while
 * `editorNames` is made from the first one alone. The keys are the printed names with typographic
 * apostrophes; both exports replace these with straight ones, which is the form that other code
 * must use to find a publisher.
 */
import type { Editor } from '../catalogue/model.ts';
import { idOf } from '../state.ts';
import { slug } from './slug.ts';

/**
 * A key added here also appears in `editorNames`, one added to `smallPresses` doesn't.
 */
const descriptions: Record<string, string> = {
	Mirovale:
		'La casa dei webcomic: un episodio nuovo ogni settimana, da scorrere in coda dal panettiere.',
	Tuonoblu: 'Supereroi imperfetti e mantelli stirati male dal primo giorno.',
	'Casa Lanterna': 'Avventure a colori e la saga di Kessandra, dalle stelle alla carta.',
	'Girandola Editore': 'Da quarant’anni il settimanale che i grandi rubano ai bambini.',
	Hoshimori: 'Manga scelti con cura, uno scaffale alla volta.',
	Kawabune: 'Storie che arrivano dal fiume, lette da destra a sinistra.',
	'Sassofono Blu': 'Manga pop, romantici e un po’ stonati.',
	'Zenzero Fumetti': 'Manhwa piccanti al punto giusto.',
	'Vento d’Ardesia': 'Manhua di montagna, spade e tè.',
	'Officina Tredicilune': 'Noir, mostri e inchiostro in quantità.',
	'Ponte di Sale': 'Piccole storie italiane con un grande mare dentro.',
	'Torre Obliqua': 'Fumetto italiano con la schiena storta e lo sguardo dritto.',
	'Lupo e Mirtillo': 'Libri per lettori bassi, con tasche piene.',
	'Il Pesce Astronomo': 'Romanzi grafici che guardano in su.',
	'Caffè Notturno': 'Si legge dopo mezzanotte, senza zucchero.'
};

/**
 * A key must not repeat one of the larger publishers: in the merged object, the description given
 * here would replace the other.
 */
const smallPresses: Record<string, string> = {
	'Calabrone Zoppo':
		'Tre persone, una stampante e un’idea fissa: i fumetti che nessuno ci ha chiesto.',
	'Dodici Zattere': 'Storie di mare scritte da chi soffre il mal di mare.',
	Kumonoko: 'Manga piccoli come nuvole: si guardano una volta e poi per sempre.',
	'Lampione Spento': 'Horror di quartiere. Abita tutto a due fermate da casa tua.',
	'Mezzogiorno e un Quarto': 'Albi da leggere mentre l’acqua bolle.',
	'Nove Gatti': 'Nove collane, nessuna dove l’avevamo lasciata.',
	'Pianterreno Interno 2': 'Fumetti di condominio: vicini, scale, biciclette scomparse.',
	'Sabato Lungo': 'Un solo libro all’anno, e ci mettiamo tutto l’anno.',
	'Sottobosco Edizioni': 'Funghi, folletti e qualche denuncia per schiamazzi.',
	'Stampatello Minuscolo': 'Grandi storie in caratteri gentili.',
	'Tigre di Farina': 'Manhwa fatti in casa, serviti bollenti.',
	Yorunami: 'Onde di notte, pagine in bianco e nero.'
};

/** Publishers without a banner, links and a description, to test how their page looks. */
const bare = new Set(['Caffè Notturno']);

/** Names of the larger publishers, without the small presses. */
export const editorNames = Object.keys(descriptions).map((name) => name.replace(/’/g, "'"));

/**
 * The larger publishers come first, then the small presses, each in the order of their table.
 */
export function makeEditors(): Editor[] {
	return Object.entries({ ...descriptions, ...smallPresses }).map(([printed, description]) => {
		// The ID, the image paths and the lookup in `bare` use this form: "Vento d’Ardesia"
		// becomes "Vento d'Ardesia". A name in `bare` therefore needs a straight apostrophe too,
		// or it won't match.
		const name = printed.replace(/’/g, "'");
		// A bare publisher keeps its name and profile image. Its other fields are empty strings
		// and not missing, so each record has the same fields.
		const full = !bare.has(name);
		return {
			_id: idOf(`editor ${name}`),
			name,
			profileImage: `/images/publishers/${slug(name)}.webp`,
			coverImage: full ? `/images/banners/${slug(name)}.webp` : '',
			description: full ? description : '',
			facebookLink: full ? `https://social.example/${slug(name)}` : '',
			instagramLink: full ? `https://foto.example/${slug(name)}` : ''
		};
	});
}
