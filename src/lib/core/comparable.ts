/**
 * A text as it is compared with what somebody typed: in lower case and without accents, which few write
 * on a phone. No letter changes its place.
 */
export const comparable = (text: string) =>
	text.toLowerCase().replace(/[à-ɏ]/g, (letter) => letter.normalize('NFD')[0]!);
