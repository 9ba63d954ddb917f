/** Menu entry for a page of the section. */
export interface SubMenuSection {
	text: string;
	icon: string;
	href: string;
}
