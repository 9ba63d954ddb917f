import { get } from 'svelte/store';
import { expect, test, vi } from 'vitest';
import { t } from './i18n/i18n.ts';
import { shareLink } from './share-link.ts';

const copy = vi.hoisted(() => vi.fn<(content: object) => Promise<void>>());
const say = vi.hoisted(() => vi.fn());
vi.mock('../platform/share.ts', () => ({ clipboard: { write: copy } }));
vi.mock('../platform/notice.ts', () => ({ showNotice: say }));

test('copies the link without a share sheet, and reports a failure', async () => {
	await shareLink('Leggi', '/serie/luna');
	expect(copy).toHaveBeenCalledWith({ string: 'https://vorlan.example/serie/luna' });
	expect(say).toHaveBeenLastCalledWith(get(t)('common.link_copied'));
	copy.mockRejectedValueOnce(new Error('refused'));
	await shareLink('Leggi', '/serie/luna');
	expect(say).toHaveBeenLastCalledWith(get(t)('common.generic_error'));
});
