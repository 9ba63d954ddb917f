import { get } from 'svelte/store';
import { writeClipboard } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import type { Referral } from '#lib/core/records.ts';

export async function copyReferralCode({ code }: Referral): Promise<void> {
	const failed = await writeClipboard({ type: 'string', content: code });
	if (failed) showGenericError();
	else showNotice(get(t)('common.text_copied'));
}
