import { now } from '../clock.ts';
import type { Subscription, Ticket, Transaction } from '../model.ts';
import type { State } from '../state.ts';
import { notify } from '../social/people.ts';
import { walletOf, spend } from './money.ts';
import { lock } from './ownership.ts';
import { charge, periodEnd } from './subscription-orders.ts';

const replies: Record<string, string> = {
	be_feedback:
		'Grazie mille per averci scritto! Abbiamo girato il tuo suggerimento a chi lavora sull’app: se diventa realtà, una parte del merito è tua.',
	be_bug:
		'Ciao! Grazie della segnalazione, siamo riusciti a riprodurre il problema. La correzione arriverà con il prossimo aggiornamento; nel frattempo prova a chiudere e riaprire l’app.',
	be_missing_content:
		'Ciao! Hai ragione, manca. Lo stiamo aggiungendo alla scheda: dagli un’occhiata tra un paio di giorni.',
	be_transactions:
		'Ciao! Abbiamo controllato il pagamento e risulta tutto in ordine. Se qualcosa non torna, scrivici qui il numero della transazione.'
};

const isDue = (date?: string) => date !== undefined && Date.parse(date) <= now().getTime();

function answer(state: State, ticket: Ticket): void {
	const again = ticket.messages.some(({ entityKind }) => entityKind !== 'user');
	const text = again
		? 'Ricevuto, grazie! Ti aggiorniamo appena abbiamo novità.'
		: (replies[ticket.kind] ?? 'Ciao! Ti rispondiamo al più presto.');
	const files = { one: '', two: '', three: '' };
	ticket.messages.push({ entityKind: 'support', entityId: '', text, files });
	ticket.status = 'working';
	ticket.answerAt = undefined;
	const title = `Ticket #${ticket._id.slice(-4)}`;
	notify(state, ticket.userId, 'ticket', title, 'L’assistenza ti ha risposto.');
}

function refund(state: State, transaction: Transaction): void {
	const { userId, receiverId, kind, volumes = [], coins = 0, total, office = {} } = transaction;
	transaction.status = 'refunded';
	transaction.refunded = { status: 'accepted', reason: office.refundReason ?? '' };
	transaction.office = { ...office, refundAt: undefined };
	const wallet = walletOf(state, userId);
	if (kind === 'coins') spend(wallet, Math.min(coins, wallet.balance + wallet.bonusCoins));
	if (kind === 'volumes') {
		const bonus = office.bonusSpent ?? 0;
		wallet.bonusCoins += bonus;
		wallet.balance += Math.round(total * 100) - bonus;
		for (const { pathName, number } of volumes) lock(state, receiverId, pathName, [number]);
	}
	notify(state, userId, 'refund', 'Rimborso completato', 'Abbiamo accettato la tua richiesta.');
}

function renewOrEnd(state: State, subscription: Subscription): void {
	const planId = subscription.changes?.planId ?? subscription.planId;
	const plan = state.shop.plans.find((one) => one._id === planId);
	if (!subscription.autoRenewal || !plan) {
		subscription.active = false;
		subscription.trial = false;
		return;
	}
	Object.assign(subscription, {
		planId,
		changes: undefined,
		trial: false,
		billingPeriod: plan.renewalPeriod,
		expires: periodEnd(now(), plan),
		lastSub: now().toISOString()
	});
	charge(state, subscription, plan, plan.price);
	if (plan.type === 'collectionist') {
		notify(
			state,
			subscription.userId,
			'coin_renew',
			'VovUrid in arrivo',
			'I tuoi VovUrid del mese sono pronti.'
		);
	}
}

/** Does what has fallen due since the last call. */
export function letTimePass(state: State): void {
	for (const ticket of state.tickets) if (isDue(ticket.answerAt)) answer(state, ticket);
	for (const one of state.transactions) if (isDue(one.office?.refundAt)) refund(state, one);
	for (const one of state.subscriptions)
		if (one.active && isDue(one.expires)) renewOrEnd(state, one);
}
