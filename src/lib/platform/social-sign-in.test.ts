import { beforeEach, expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({ platform: 'ios', calls: [] as string[], result: {} as object }));
vi.mock('./device.ts', () => ({ isNative: () => true, getPlatform: () => phone.platform }));
vi.mock('@capgo/capacitor-social-login', () => ({
	SocialLogin: {
		initialize: async (options: object) =>
			void phone.calls.push(`set up ${Object.keys(options).join()}`),
		// Rejects like the real plugin if nobody is signed in.
		async logout({ provider }: { provider: string }) {
			phone.calls.push(`sign out of ${provider}`);
			throw new Error('Not logged in');
		},
		async login({ provider }: { provider: string }) {
			phone.calls.push(`sign in with ${provider}`);
			if (phone.result instanceof Error) throw phone.result;
			return { provider, result: phone.result };
		}
	}
}));

const { signInAtProvider } = await import('./social-sign-in.ts');
const ids = { googleAndroid: '', googleIos: '', facebookApp: '', facebookClient: '', apple: '' };

beforeEach(() => void (phone.calls = []));

test.each([
	['google', { responseType: 'online', accessToken: { token: 'access' } }, 'access'],
	['facebook', { accessToken: { token: 'access' }, idToken: null }, 'access'],
	['facebook', { accessToken: null, idToken: 'limited' }, 'limited'],
	['apple', { accessToken: null, idToken: 'identity', authorizationCode: 'code' }, 'code']
] as const)('%s: returns the token from %o', async (provider, result, token) => {
	phone.result = result;
	expect(await signInAtProvider(provider, ids)).toBe(token);
	const logout = provider === 'apple' ? [] : [`sign out of ${provider}`];
	expect(phone.calls).toEqual([`set up ${provider}`, ...logout, `sign in with ${provider}`]);
});

test('returns undefined if the user cancels, and rejects if the provider fails or returns no token', async () => {
	phone.result = Object.assign(new Error('Cancelled'), { code: 'USER_CANCELLED' });
	expect(await signInAtProvider('google', ids)).toBeUndefined();
	phone.result = new Error(
		'Error retrieving access token: java.lang.RuntimeException: Cannot get getAuthorizationResultFromIntent'
	);
	expect(await signInAtProvider('google', ids)).toBeUndefined();
	phone.result = new Error('Developer console is not set up correctly');
	await expect(signInAtProvider('google', ids)).rejects.toThrow('Developer console');
	phone.result = { responseType: 'online', accessToken: null };
	await expect(signInAtProvider('google', ids)).rejects.toThrow('no token');
});
