import { getAvailablePlans } from '#lib/core/api/shop.ts';
import type { PlanType, RenewalPeriod, SubscriptionPlan } from '#lib/core/records.ts';

/** Available subscription plans. They are loaded when an instance is created. */
export class PlanCatalogue {
	plans = $state.raw<SubscriptionPlan[]>([]);
	failed = $state(false);

	constructor() {
		void this.load();
	}

	load = async (): Promise<void> => {
		this.failed = false;
		const { data, error } = await getAvailablePlans();
		this.failed = error || data.length === 0;
		if (!error) this.plans = data;
	};

	find = (type?: PlanType, period?: RenewalPeriod): SubscriptionPlan | undefined =>
		this.plans.find((plan) => plan.type === type && plan.renewalPeriod === period);
}
