/** Maximum of the progress bar for bonus coins. A wallet can contain more. */
export const MOST_BONUS_COINS = 2000;
