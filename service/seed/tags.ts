import type { Tag } from '../catalogue/model.ts';
import { idOf } from '../state.ts';
import { slug } from './slug.ts';

const categories: Record<string, string> = {
	Manga: 'Fumetti in stile giapponese, da leggere da destra a sinistra.',
	Comics: 'Albi a colori: eroi, detective, astronavi e qualche disastro.',
	Italiano: 'Storie nate qui, tra paesi inventati e cucine vere.',
	Webcomic: 'Episodi verticali da scorrere con il pollice.',
	'Graphic Novel': 'Romanzi a fumetti completi, da leggere tutti d’un fiato.',
	Manhwa: 'Dalla scuola coreana: colpi di scena, corti e incantesimi.',
	Manhua: 'Dalla scuola cinese: montagne, immortali e arti marziali.',
	Girandola: 'Il settimanale a fumetti per tutta la famiglia.'
};

const genres: Record<string, string> = {
	Avventura: 'Partire, perdersi e tornare diversi.',
	Azione: 'Inseguimenti, duelli e pochissime pause.',
	Bambini: 'Per chi legge da poco, e per chi legge con loro.',
	Commedia: 'Equivoci, amicizie e lieto fine quasi garantito.',
	Drammatico: 'Scelte difficili e fazzoletti a portata di mano.',
	Fantascienza: 'Domani, ma raccontato oggi.',
	Fantasy: 'Draghi, incantesimi e regni mal governati.',
	Horror: 'Da leggere con la luce accesa.',
	Mistero: 'Indizi, segreti e una porta che non c’era.',
	Musicale: 'Storie che si ascoltano con gli occhi.',
	Poliziesco: 'Un caso, un detective, troppi alibi.',
	Romantico: 'Cuori che battono fuori tempo.',
	Soprannaturale: 'Spiriti, presagi e vicini di casa insoliti.',
	Sportivo: 'Sudore, squadra e un ultimo minuto infinito.',
	Storico: 'Ieri, con tutti i suoi difetti.',
	Thriller: 'Ancora una pagina, poi basta. Forse.',
	Umoristico: 'Risate a vignette.',
	'Vita quotidiana': 'Le piccole cose, disegnate grandi.',
	Western: 'Polvere, duelli e caffè bruciato.'
};

const tag = (type: Tag['type'], name: string, description: string): Tag => ({
	_id: idOf(`${type} ${name}`),
	name,
	description,
	image: `/images/tiles/${slug(name)}.webp`,
	type
});

export function makeTags(subgenres: string[]): Tag[] {
	return [
		...Object.entries(categories).map(([name, text]) => tag('category', name, text)),
		...Object.entries(genres).map(([name, text]) => tag('genre', name, text)),
		...subgenres.sort().map((name) => tag('subgenre', name, `Storie con un tocco di ${name}.`))
	];
}
