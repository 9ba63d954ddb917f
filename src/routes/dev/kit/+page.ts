import { error } from '@sveltejs/kit';
import { dev } from '$app/env';

/** Displays every component of the kit in its states, in development only. */
export async function load() {
	if (!dev) error(404, 'Not found');
	const sections = import.meta.glob<{ default: import('svelte').Component }>('./sections/*.svelte');
	const loaded = await Promise.all(
		Object.entries(sections).map(async ([path, section]) => ({
			name: path.match(/(\w+)\.svelte$/)![1]!,
			Section: (await section()).default
		}))
	);
	return { sections: loaded };
}
