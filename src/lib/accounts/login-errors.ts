const WRONG = 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';

const TEXTS: Record<string, string> = { [WRONG]: 'ctx.login.error_generic' };

const PARTNER_TEXTS: Record<string, string> = {
	...TEXTS,
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`]: 'ctx.login.error_generic',
	'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.ACCOUNT_REGISTERED_WITH_SOCIAL':
		'ctx.login.error_miro_registered_with_social',
	'MIROVALE_AUTH_ERROR.MIROVALE_ACCOUNT_NOT_LINKED_WITH_VORLAN': 'ctx.login.error_miro_not_linked'
};

/** The text that tells why a sign-in was refused, if there is a particular one. */
export function loginErrorKey(
	{ data, statusCode }: { data: string; statusCode: number },
	partner: boolean
): string | undefined {
	if (statusCode === 0) return 'ctx.offline.not_logged';
	return (partner ? PARTNER_TEXTS : TEXTS)[data];
}
