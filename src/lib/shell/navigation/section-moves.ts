import type { Navigation } from '$app/navigation';

const sectionOf = (route: string | null | undefined) => route?.split('/')[1];

/**
 * Whether a navigation leads to another section of the app or to a page within the same one. Undefined
 * for Back and Forward.
 */
export function kindOfMove(
	from: Navigation['from'],
	to: Navigation['to'],
	type: Navigation['type'] | null
): 'section' | 'subpage' | undefined {
	if (!to || type === 'popstate') return undefined;
	if (sectionOf(from?.route.id) !== sectionOf(to.route.id)) return 'section';
	// If the path remains the same, only a popup was opened.
	return from?.url.pathname === to.url.pathname ? undefined : 'subpage';
}
