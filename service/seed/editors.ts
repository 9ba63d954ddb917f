import type { Editor } from '../catalogue/model.ts';
import { idOf } from '../state.ts';
import { slug } from './slug.ts';

const descriptions: Record<string, string> = {
	Mirovale:
		'La casa dei webcomic: un episodio nuovo ogni settimana, da scorrere in coda dal panettiere.',
	Tuonoblu: 'Supereroi imperfetti e mantelli stirati male dal primo giorno.',
	'Casa Lanterna': 'Avventure a colori e la saga di Kessandra, dalle stelle alla carta.',
	'Trombolino Editore': 'Da quarant’anni il settimanale che i grandi rubano ai bambini.',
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

/** Publishers without social pages, a banner or a description show how their page copes. */
const bare = new Set(['Caffè Notturno']);

export const editorNames = Object.keys(descriptions).map((name) => name.replace(/’/g, "'"));

export function makeEditors(): Editor[] {
	return Object.entries(descriptions).map(([printed, description]) => {
		const name = printed.replace(/’/g, "'");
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
