import { BUTTON_LOOKS } from './button-looks.ts';

const ENTRY = 'justify-start rounded-cover px-3 text-quiet hover:bg-veil';

export const LINK_LOOKS = {
	primary: BUTTON_LOOKS.primary,
	secondary: BUTTON_LOOKS.secondary,
	secondaryBlur: BUTTON_LOOKS.secondaryBlur,
	'only-text': BUTTON_LOOKS['only-text'],
	nav: 'justify-start px-3 text-quiet',
	submenu: ENTRY,
	submenutitle: 'justify-start px-3 text-lg text-ink',
	submenuMobile: ENTRY,
	'navbar-extended': ENTRY,
	profile: 'w-full justify-center text-ink'
};

export type LinkVariant = keyof typeof LINK_LOOKS;

export const LARGE_ICON_VARIANTS: readonly LinkVariant[] = ['submenu', 'submenutitle'];

/** Links of these variants stay active on all pages of their section. */
export const NAVIGATION_VARIANTS: readonly LinkVariant[] = ['nav', 'submenu'];

export function isActiveLink(variant: LinkVariant, href: string, pathname: string): boolean {
	if (pathname === href) return true;
	if (!NAVIGATION_VARIANTS.includes(variant)) return false;
	return href !== '' && href !== '/' && !href.includes('/profile/@') && pathname.includes(href);
}
