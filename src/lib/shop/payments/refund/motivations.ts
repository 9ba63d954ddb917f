import type { Lookup } from '#lib/core/i18n/i18n.ts';

/** Why somebody wants their money back, in the order in which they choose. */
export const REFUND_MOTIVATIONS = [
	'not_authorized',
	'error',
	'incompatible',
	'no_more_needed',
	'other'
] as const;

export type RefundMotivation = (typeof REFUND_MOTIVATIONS)[number];

export const motivationText = (motivation: RefundMotivation, t: Lookup) =>
	t(`ctx.transactions.refund.motivation.${motivation}`);

/** What was kept with an outcome: what the user chose, the key of a text, or the office's own words. */
export function reasonText(reason: string, t: Lookup): string {
	const motivation = REFUND_MOTIVATIONS.find((one) => one === reason);
	if (motivation) return motivationText(motivation, t);
	return /^(ctx|common)\./.test(reason) ? t(reason) : reason;
}
