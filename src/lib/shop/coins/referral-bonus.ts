/** A friend's code that is applied to the next coin package. */
export interface ReferralBonus {
	code: string;
	/** Number of additional coins. */
	value: number;
	/** Username of the code's owner. */
	user: string;
}
