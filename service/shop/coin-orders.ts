import { accountOf } from '../accounts/sessions.ts';
import { now } from '../clock.ts';
import { notify } from '../social/people.ts';
import { findUser, newId, type State } from '../state.ts';
import type { Checkout } from './model.ts';
import { walletOf } from './money.ts';
import { referralBonus, rewardReferral } from './referral.ts';

export function deliverCoins(
	state: State,
	{ userId, gateway, price }: Checkout,
	{ packId, referralCode }: { packId: string; referralCode?: string }
): void {
	const pack = state.packages.find((one) => one._id === packId);
	const user = findUser(state, userId);
	if (!pack || !user) return;
	const account = accountOf(state, user);
	const friendCode = referralCode ?? account.friendReferral;
	account.friendReferral = undefined;
	const extra = (pack.bonus ?? 0) + (friendCode ? referralBonus : 0);
	const wallet = walletOf(state, userId);
	wallet.balance += pack.amount;
	wallet.bonusCoins += extra;
	if (friendCode) rewardReferral(state, user, friendCode);
	state.transactions.push({
		_id: newId(state),
		kind: 'coins',
		userId,
		receiverId: userId,
		date: now().toISOString(),
		status: 'paid',
		gateway,
		credit_card: gateway === 'stripe' ? '4242' : undefined,
		total: price,
		coinPackage: { name: pack.title },
		coins: pack.amount + extra
	});
	const text = `${pack.amount + extra} VovUrid sono nel tuo portafoglio.`;
	notify(state, userId, 'buy_coin', 'Ricarica completata', text);
}
