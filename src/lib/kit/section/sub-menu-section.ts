/** A page of a section, as its menu names it. */
export interface SubMenuSection {
	text: string;
	icon: string;
	href: string;
}
