import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { logged } from './stores.ts';

/** For the load of a page that only members have: guests sign in first. */
export function membersOnly(): void {
	if (!get(logged)) redirect(302, '/?action=login');
}
