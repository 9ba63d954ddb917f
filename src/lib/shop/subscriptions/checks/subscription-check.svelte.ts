import { getActiveSubscriptions, cacheSubscriptions, refreshWallet } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import type { SubscriptionChange } from '#lib/core/records.ts';
import { subscriptionCheckRunning } from '#lib/core/stores.ts';
import { retryRepeatedly } from '../../checkout/retry.ts';
import { getPlanChangeKind, hasTakenPlace, type PlanChangeKind } from '../plan-change.ts';

const FIRST_PAUSE_MS = 800;

type Result = 'success' | 'waiting' | 'error';

/** Polls the service until the ordered subscription change is in effect. */
export class SubscriptionCheck {
	readonly kind: PlanChangeKind | undefined;
	/** Undefined while polling. */
	result = $state<Result>();
	readonly #change: SubscriptionChange;
	#left = false;

	constructor(change: SubscriptionChange) {
		this.#change = change;
		this.kind = getPlanChangeKind(change);
		void this.run();
	}

	run = async (): Promise<void> => {
		this.result = undefined;
		subscriptionCheckRunning.set(true);
		const result = await retryRepeatedly(FIRST_PAUSE_MS, this.#ask);
		if (this.#left) return;
		this.result = result ?? 'waiting';
		subscriptionCheckRunning.set(false);
	};

	/** Stops polling when the user leaves the page. */
	leave(): void {
		this.#left = true;
		subscriptionCheckRunning.set(false);
	}

	/** Returning any result ends the polling. */
	#ask = async (): Promise<Result | undefined> => {
		if (this.#left) return 'error';
		const { data, error } = await getActiveSubscriptions();
		if (error || this.#left) return 'error';
		if (!hasTakenPlace(this.#change, data[0])) return undefined;
		cacheSubscriptions(data);
		emit('payment', {});
		// Some plans include coins.
		await refreshWallet();
		return 'success';
	};
}
