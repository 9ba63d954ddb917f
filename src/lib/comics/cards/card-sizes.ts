/**
 * Width of the card, and height and corners of its cover. Skeletons use the same sizes to prevent layout
 * shifts.
 */
const CARD_SIZES = {
	xxs: { card: 'w-14', cover: 'h-21 rounded-md' },
	xs: { card: 'w-18', cover: 'h-27 rounded-lg' },
	sm: { card: 'w-24', cover: 'h-36 rounded-cover' },
	md: { card: 'w-28', cover: 'h-42 rounded-cover' },
	mg: { card: 'w-32', cover: 'h-48 rounded-cover' },
	lg: { card: 'w-[min(10rem,70vw)]', cover: 'aspect-2/3 rounded-cover' },
	xl: { card: 'w-[min(15rem,70vw)]', cover: 'aspect-20/29 rounded-cover' },
	'2/3': { card: 'w-30', cover: 'h-45 rounded-cover' },
	fluid: { card: 'w-full', cover: 'aspect-2/3 rounded-cover' }
} as const;

export type CardSize = keyof typeof CARD_SIZES;

/** Whether long titles wrap, because the card is too narrow for one line. */
export const wrapsTitle = (size: CardSize) => size === 'fluid' || size === 'sm';

const KEEP_READING = { card: 'w-[min(10.625rem,70vw)]', cover: 'h-55.25 rounded-cover' };

/**
 * Returns the CSS classes for a card's size. Cards of "Continua a leggere" (`keepReading`) have a fixed
 * size.
 */
export const measuresOf = (size: CardSize, keepReading = false) =>
	keepReading ? KEEP_READING : CARD_SIZES[size];
