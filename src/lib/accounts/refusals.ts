const WRONG = 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT';

export const LOGIN_REFUSALS: Record<string, string> = { [WRONG]: 'ctx.login.error_generic' };

export const PARTNER_REFUSALS: Record<string, string> = {
	...LOGIN_REFUSALS,
	[`MIROVALE_RESPONSE_ERROR: ${WRONG}`]: 'ctx.login.error_generic',
	'MIROVALE_RESPONSE_ERROR: AUTH_ERROR.ACCOUNT_REGISTERED_WITH_SOCIAL':
		'ctx.login.error_miro_registered_with_social',
	'MIROVALE_AUTH_ERROR.MIROVALE_ACCOUNT_NOT_LINKED_WITH_VORLAN': 'ctx.login.error_miro_not_linked'
};

export const CODE_REFUSALS: Record<string, string> = {
	'AUTH_ERROR.ALREADY_VERIFIED': 'ctx.register.mapped_errors.code_already_verified',
	'AUTH_ERROR.CODE_INCORRECT': 'ctx.register.mapped_errors.code_wrong',
	'AUTH_ERROR.USER_NOT_FOUND': 'ctx.register.mapped_errors.code_user_not_found'
};
