import { afterEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-svelte';
import ReferralCodePopup from './ReferralCodePopup.svelte';

afterEach(() => void vi.unstubAllGlobals());

test('applies a friend’s code after the service has accepted it', async () => {
	const known: Record<string, unknown> = { 'ADA-1': { name: 'ada' } };
	vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
		const owner = known[JSON.parse(String(body)).code];
		const refusal = { message: 'REFERRAL_ERROR.REFERRAL_CODE_NOT_FOUND' };
		return Response.json(owner ?? refusal, { status: owner ? 200 : 404 });
	});
	const onCodeApplied = vi.fn();
	const screen = await render(ReferralCodePopup, { isOpen: true, onCodeApplied });
	const field = screen.getByRole('textbox');
	const confirm = screen.getByRole('button', { name: 'Conferma' });

	await field.fill('ADA-2');
	await confirm.click();
	await expect
		.element(screen.getByText('Non troviamo questo codice', { exact: false }))
		.toBeVisible();
	expect(onCodeApplied).not.toHaveBeenCalled();

	await field.fill(' ADA-1 ');
	await confirm.click();
	await expect.element(screen.getByRole('dialog')).not.toBeInTheDocument();
	expect(onCodeApplied).toHaveBeenCalledExactlyOnceWith({ code: 'ADA-1', username: 'ada' });
});
