import type { IconName } from '../media/icons.ts';

/** Menu entry for a page of the section. */
export interface SubMenuSection {
	text: string;
	icon: IconName;
	href: string;
}
