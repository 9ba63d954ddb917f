import { simulpubVolume, type Volume } from '../catalogue/model.ts';
import type { State } from '../state.ts';
import type { Wallet } from './model.ts';

export function walletOf(state: State, userId: string): Wallet {
	const known = state.wallets.find((one) => one.userId === userId);
	if (known) return known;
	const wallet = { userId, balance: 0, bonusCoins: 0 };
	state.wallets.push(wallet);
	return wallet;
}

export function totalOf({ balance, bonusCoins }: Wallet): number {
	return balance + bonusCoins;
}

/** Takes coins from the wallet, bonus coins first, and returns the number of bonus coins spent. */
export function spend(wallet: Wallet, coins: number): number {
	const bonus = Math.min(wallet.bonusCoins, coins);
	wallet.bonusCoins -= bonus;
	wallet.balance -= coins - bonus;
	return bonus;
}

/** Rounding only removes floating-point errors, since prices have two decimals. */
export function coinsOf({ price }: Volume): number {
	return Math.round((price.salePrice ?? price.price) * 100);
}

/** Chapters released together with the original belong to the subscription and are never sold. */
export function isForSale({ purchasable, number }: Volume): boolean {
	return purchasable && number !== simulpubVolume;
}
