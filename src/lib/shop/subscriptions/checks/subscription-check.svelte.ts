import { getActiveSubscriptions, cacheSubscriptions, refreshWallet } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import type { SubscriptionChange } from '#lib/core/records.ts';
import { subscriptionCheckRunning } from '#lib/core/stores.ts';
import { tryRepeatedly } from '../../checkout/tries.ts';
import { getPlanChangeKind, hasTakenPlace, type PlanChangeKind } from '../plan-change.ts';

const FIRST_PAUSE_MS = 800;

type Result = 'success' | 'waiting' | 'error';

/** Asks the service until it shows what the user set out for. */
export class SubscriptionCheck {
	readonly kind: PlanChangeKind | undefined;
	/** Nothing while it is still being found out. */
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
		const result = await tryRepeatedly(FIRST_PAUSE_MS, this.#ask);
		if (this.#left) return;
		this.result = result ?? 'waiting';
		subscriptionCheckRunning.set(false);
	};

	/** What comes after this changes nothing any more. */
	leave(): void {
		this.#left = true;
		subscriptionCheckRunning.set(false);
	}

	/** Any outcome ends the tries, also that nobody waits any more. */
	#ask = async (): Promise<Result | undefined> => {
		if (this.#left) return 'error';
		const { data, error } = await getActiveSubscriptions();
		if (error || this.#left) return 'error';
		if (!hasTakenPlace(this.#change, data[0])) return undefined;
		cacheSubscriptions(data);
		emit('payment', {});
		// Some plans bring coins.
		await refreshWallet();
		return 'success';
	};
}
