/** Authors and licences of third-party images. */

interface ImageCredit {
	name: string;
	copy: string;
}

/** Credit with a link to the image's source. */
interface SourceCredit extends ImageCredit {
	site: string;
	link: string;
}

export const characterCredits: readonly ImageCredit[] = [
	{
		name: 'Ettore Lampo, Sveglia, Dottor Puntuale',
		copy: 'CAPITAN RITARDO © 2021 Dafne Ulivastri / Tuonoblu. Nelle illustrazioni della ricerca e del benvenuto'
	},
	{
		name: 'Nami, Zio Branzo, Oto',
		copy: 'LA PANETTERIA IN FONDO AL MARE © 2019 Haruto Dalgyeol, Livia Ventaglieri / Hoshimori. Nelle illustrazioni della libreria'
	}
];

export const otherCredits: readonly SourceCredit[] = [
	{
		name: 'Icone dell’app',
		site: 'Material Symbols',
		link: 'https://fonts.google.com/icons',
		copy: ' © Google, licenza Apache 2.0'
	},
	{
		name: 'Caratteri dei titoli',
		site: 'Outfit',
		link: 'https://fonts.google.com/specimen/Outfit',
		copy: ' © The Outfit Project Authors, licenza SIL Open Font 1.1'
	},
	{
		name: 'Caratteri dei testi',
		site: 'Figtree',
		link: 'https://fonts.google.com/specimen/Figtree',
		copy: ' © The Figtree Project Authors, licenza SIL Open Font 1.1'
	}
];
