import { routes } from '#lib/core/routes.ts';
import type { SubMenuSection } from '#lib/kit/section/sub-menu-section.ts';

interface ProfileSection extends Omit<SubMenuSection, 'text'> {
	/** Translation key. */
	text: string;
}

/** Links to the pages of a profile. Some pages are only for its owner. */
export function profileSections(username: string, isOwn: boolean): ProfileSection[] {
	const sections: ProfileSection[] = [
		{
			text: 'ctx.profile.sections.library',
			icon: 'library_books',
			href: routes.library(isOwn ? {} : { user: username })
		},
		{ text: 'ctx.profile.sections.wishlist', icon: 'favorite', href: routes.wishlist(username) },
		{
			text: 'ctx.profile.sections.activities',
			icon: 'history',
			href: routes.profilePage(username, 'activities')
		},
		{
			text: 'ctx.profile.sections.contributions',
			icon: 'comment',
			href: routes.profilePage(username, 'contributions')
		}
	];
	if (!isOwn) return sections;
	return [
		...sections,
		{ text: 'ctx.profile.transactions', icon: 'paid', href: routes.transactions(username) },
		{ text: 'ctx.profile.tickets', icon: 'confirmation_number', href: routes.ownTickets() },
		{ text: 'ctx.profile.settings', icon: 'settings', href: routes.profileSettings() }
	];
}
