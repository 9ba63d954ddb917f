import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { routes } from '../routes.ts';
import { logged, user } from '../stores.ts';

/** Redirects guests to the sign-in page, which returns to `url` afterwards. */
export function membersOnly(url: URL): void {
	if (!get(logged)) redirect(302, routes.login({ returnTo: url.pathname + url.search }));
}

/** `load` function of pages that need an account. The parent's load restores the session first. */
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

/** Redirects signed-in users to the home page. */
export function guestsOnly(): void {
	if (get(logged)) redirect(303, routes.home());
}

/** Redirects users who open the link of a verification e-mail again after signing in. */
export function othersOnly(email: string | null): void {
	if (get(logged) && get(user).email === email) redirect(303, routes.home());
}
