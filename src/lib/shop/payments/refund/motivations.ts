import type { Lookup } from '#lib/core/i18n/i18n.ts';

/** Reasons for a refund, in display order. */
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

/**
 * Converts the stored reason to a text. It can be a predefined reason, a translation key or a text by
 * the support team.
 */
export function reasonText(reason: string, t: Lookup): string {
	const motivation = REFUND_MOTIVATIONS.find((one) => one === reason);
	if (motivation) return motivationText(motivation, t);
	return /^(ctx|common)\./.test(reason) ? t(reason) : reason;
}
