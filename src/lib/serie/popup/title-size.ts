/** Returns a smaller font size for long titles. */
export function titleSize(title: string, sizes: readonly string[]): string {
	return sizes[title.length < 40 ? 0 : title.length < 80 ? 1 : 2]!;
}
