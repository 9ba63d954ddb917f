/** What the figures of bonus coins are shown against; a wallet may hold more. */
export const MOST_BONUS_COINS = 2000;
