/** Lower-cases a text and removes accents for comparison with search input. Letters keep their index. */
export const comparable = (text: string) =>
	text.toLowerCase().replace(/[à-ɏ]/g, (letter) => letter.normalize('NFD')[0]!);
