import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { routes } from '../routes.ts';
import { logged, user } from '../stores.ts';

/** For the load of a page that only members have: guests sign in first, and then come back. */
export function membersOnly(url: URL): void {
	if (!get(logged)) redirect(302, routes.login({ returnTo: url.pathname + url.search }));
}

/** The whole load of such a page. Who has signed in is known once the app has started. */
export async function loadForMembers({
	parent,
	url
}: {
	parent: () => Promise<unknown>;
	url: URL;
}): Promise<void> {
	await parent();
	membersOnly(url);
}

/** For the load of a page that is of no use to whoever has signed in. */
export function guestsOnly(): void {
	if (get(logged)) redirect(303, routes.home());
}

/** For the load of the page that proves an address: its owner may be in already, and open the link again. */
export function othersOnly(email: string | null): void {
	if (get(logged) && get(user).email === email) redirect(303, routes.home());
}
