export interface CollectionConfig {
	title: string;
	bgImage: string;
	logo: string;
	buttonColor: string;
	buttonText: string;
	buttonTextColor: 'white' | 'black';
	/** Last segment of the collection page's URL. */
	kind: string;
}

function collection(
	kind: string,
	title: string,
	buttonColor: string,
	buttonTextColor: CollectionConfig['buttonTextColor'],
	buttonText = `Esplora ${title}`
): CollectionConfig {
	const pictures = `/images/collections/${kind}/${kind}`;
	return {
		kind,
		title,
		bgImage: `${pictures}_bg.webp`,
		logo: `${pictures}_logo.svg`,
		buttonColor,
		buttonText,
		buttonTextColor
	};
}

/** Collections of the catalogue in display order. */
export const collectionsList: readonly CollectionConfig[] = [
	{
		...collection('subscription', 'Abbonamento', '#4C1B6B', 'white', "Esplora l'abbonamento"),
		bgImage: '/images/collections/subscription/sub_collection_banner.webp'
	},
	collection('manga', 'Manga', '#8B0841', 'white'),
	collection('tuonoblu', 'Tuonoblu', '#8B181F', 'white'),
	collection('lanterna', 'Casa Lanterna', '#08516F', 'white'),
	collection('girandola', 'Girandola', '#FFD80E', 'black'),
	collection('comics', 'Comics', '#DAB1F9', 'black', 'Esplora i comics'),
	collection('italiano', 'Italiani', '#C0C0C0', 'black', 'Esplora gli Italiani'),
	collection('kessandra', 'Kessandra', '#D5C220', 'black'),
	collection('mirovale', 'Mirovale', '#C15817', 'white')
];
