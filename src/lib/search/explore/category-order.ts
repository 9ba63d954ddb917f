/** The categories that most users look for; the others follow in the order of the service. */
const FIRST = ['Comics', 'Manga', 'Webcomic', 'Girandola', 'Graphic Novel'];

export function orderCategories<T extends { name: string }>(categories: readonly T[]): T[] {
	const place = ({ name }: T) => (FIRST.includes(name) ? FIRST.indexOf(name) : FIRST.length);
	return categories.toSorted((a, b) => place(a) - place(b));
}
