import { routes } from '#lib/core/routes.ts';
import type { SubMenuSection } from '#lib/kit/section/sub-menu-section.ts';

interface ProfileSection extends Omit<SubMenuSection, 'text'> {
	/** The key of its text. */
	text: string;
}

/** The pages below a profile; some are only for its owner. */
export function profileSections(username: string, isOwn: boolean): ProfileSection[] {
	const own = (...sections: ProfileSection[]) => (isOwn ? sections : []);
	return [
		{
			text: 'ctx.profile.sections.wishlist',
			icon: 'favorite',
			href: routes.wishlist(username)
		},
		...own({
			text: 'ctx.profile.transactions',
			icon: 'paid',
			href: routes.transactions(username)
		})
	];
}
