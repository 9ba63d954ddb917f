import { getSocials } from '#lib/core/api/users.ts';

/** The load of the page. Without an answer no account shows as joined; joining one still works. */
export async function linkedAccountsLoad({ parent }: { parent: () => Promise<unknown> }) {
	await parent();
	const { data, error } = await getSocials();
	return { accounts: error ? {} : data };
}
