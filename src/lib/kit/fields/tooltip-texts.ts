/** What the box of a tooltip says; the first three may hold simple markup. */
export interface TooltipTexts {
	title?: string;
	/** A second paragraph of an explanation. */
	title2?: string;
	description?: string;
	/** Gives the title two lines. */
	longTitle?: boolean;
	/** Gives it four. */
	longText?: boolean;
	/** Any text adds a button that removes what the box tells of. */
	showIcon?: string;
	/** Gives the texts the room of an explanation. */
	showAsInfo?: boolean;
	notCapitalize?: boolean;
	class?: string;
	onRemove?: () => void;
}
