import type { Navigation } from '$app/navigation';

const sectionOf = (route: string | null | undefined) => route?.split('/')[1];

/** Whether a move leads to another section of the app or stays within one; going back is neither. */
export function kindOfMove(
	from: Navigation['from'],
	to: Navigation['to'],
	type: Navigation['type'] | null
): 'section' | 'subpage' | undefined {
	if (!to || type === 'popstate') return undefined;
	if (sectionOf(from?.route.id) !== sectionOf(to.route.id)) return 'section';
	// A popup opens on the address of its page.
	return from?.url.pathname === to.url.pathname ? undefined : 'subpage';
}
