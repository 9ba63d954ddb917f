/** Most popular categories. The others follow in the order of the service. */
const FIRST = ['Comics', 'Manga', 'Webcomic', 'Trombolino', 'Graphic Novel'];

export function orderCategories<T extends { name: string }>(categories: readonly T[]): T[] {
	const place = ({ name }: T) => (FIRST.includes(name) ? FIRST.indexOf(name) : FIRST.length);
	return categories.toSorted((a, b) => place(a) - place(b));
}
