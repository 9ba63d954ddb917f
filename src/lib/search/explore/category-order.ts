/** The categories that most readers look for; the others follow as the service sends them. */
const FIRST = ['Comics', 'Manga', 'Webcomic', 'Girandola', 'Graphic Novel'];

export function orderCategories<T extends { name: string }>(categories: readonly T[]): T[] {
	const place = ({ name }: T) => (FIRST.includes(name) ? FIRST.indexOf(name) : FIRST.length);
	return categories.toSorted((a, b) => place(a) - place(b));
}
