/** A friend's code that the next package is bought with. */
export interface ReferralBonus {
	code: string;
	/** The coins that it adds. */
	value: number;
	/** Whose code it is. */
	user: string;
}
