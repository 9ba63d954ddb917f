import { get } from 'svelte/store';
import { runAction, isRunning } from '#lib/core/saving/actions.svelte.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import {
	endSubscription,
	getTransaction,
	refreshSubscriptions,
	refundCoins,
	refundVolumes
} from '#lib/core/api/shop.ts';
import { openDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import type { Transaction } from '#lib/core/records.ts';
import { subscriptions } from '#lib/core/stores.ts';
import { noticeIfSlow } from '../../checkout/notice-if-slow.ts';
import { NO_ANSWER, findOutcome } from '../../checkout/find-outcome.ts';
import { markRefundRequested, statusOf, type TransactionVariant } from '../transaction-facts.ts';
import type { RefundMotivation } from './motivations.ts';

export const MAX_COMMENT_LENGTH = 200;

export type RefundStep = 'request' | 'result' | 'summary';

/** Last part of the translation key that describes the error. */
type RefusalCase = 'description' | 'wallet_used' | 'too_old';

const REFUSALS: Record<string, RefusalCase> = {
	'TRANSACTION_ERROR.WALLET_WAS_USED_AFTER_TRANSACTION': 'wallet_used',
	'TRANSACTION_ERROR.TRANSACTION_TOO_OLD': 'too_old'
};

export interface RefundOutcome {
	outcome: 'success' | 'failure';
	case: RefusalCase;
}

interface Reason {
	motivation?: RefundMotivation;
	comment: string;
}

/** State of a refund request, from the form to the result. */
export class RefundRequest {
	readonly transaction: Transaction;
	readonly variant: TransactionVariant;

	readonly #draft: Draft<Reason>;
	motivationError = $state('');
	commentError = $state('');
	result = $state.raw<RefundOutcome>();
	#step = $state<RefundStep>();

	constructor(transaction: Transaction, variant: TransactionVariant) {
		this.transaction = transaction;
		this.variant = variant;
		this.#draft = openDraft<Reason>(this.#key, { motivation: undefined, comment: '' });
	}

	get reason(): Reason {
		return this.#draft.fields;
	}

	/** Starts with the summary if a refund was already requested. */
	get step(): RefundStep {
		const isOpen = ['paid', 'not_paid'].includes(statusOf(this.transaction));
		return this.#step ?? (isOpen ? 'request' : 'summary');
	}

	get running(): boolean {
		return isRunning(this.#key);
	}

	get #key(): string {
		return `refund ${this.transaction._id}`;
	}

	goTo(step: RefundStep): void {
		this.#step = step;
	}

	choose(motivation: RefundMotivation): void {
		this.reason.motivation = motivation;
		this.motivationError = '';
	}

	async send(): Promise<void> {
		const text = (key: string) => get(t)(`ctx.transactions.refund.form_errors.${key}`);
		const { motivation, comment } = this.reason;
		this.motivationError = motivation ? '' : text('motivation_empty');
		this.commentError = comment.trim() ? '' : text('text_empty');
		if (!motivation || this.commentError) return;

		let refusal: RefusalCase | undefined;
		const success = await this.#draft.send(() =>
			runAction(this.#key, {
				save: () => this.#save(motivation, comment),
				explain: ({ data }) => {
					refusal = REFUSALS[data] ?? 'description';
					return undefined;
				}
			})
		);
		if (success) {
			markRefundRequested(this.transaction);
			if (this.variant === 'subscription') void refreshSubscriptions();
			this.#show({ outcome: 'success', case: 'description' });
		} else if (refusal) this.#show({ outcome: 'failure', case: refusal });
	}

	#show(result: RefundOutcome): void {
		this.result = result;
		this.#step = 'result';
	}

	async #save(reason: RefundMotivation, comment: string): Promise<ApiResult> {
		const answer = await noticeIfSlow(this.#ask(reason, comment));
		const ending = await findOutcome(answer, async () => {
			await untilOnline();
			const { data, error } = await getTransaction(this.transaction._id);
			if (error) return undefined;
			// Any status except "paid" means that the request was received; the refund may even be complete.
			return { found: data.status === 'paid' ? undefined : data };
		});
		return ending ?? NO_ANSWER;
	}

	#ask(reason: RefundMotivation, comment: string): Promise<ApiResult> {
		const { _id: transactionId } = this.transaction;
		if (this.variant === 'volumes') return refundVolumes({ transactionId, reason, comment });
		if (this.variant === 'coins') return refundCoins({ transactionId, reason, comment });
		const activeSubId = get(subscriptions)[0]?._id ?? '';
		return endSubscription({ activeSubId, reason, comment, refund: true });
	}
}
