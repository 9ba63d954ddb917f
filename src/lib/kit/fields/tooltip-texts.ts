/** Content of a tooltip. `title`, `title2` and `description` may contain simple HTML. */
export interface TooltipTexts {
	title?: string;
	/** Second paragraph; only displayed if `showAsInfo` is true. */
	title2?: string;
	description?: string;
	/** Allows two lines for the title. */
	longTitle?: boolean;
	/** Allows four lines for the title. */
	longText?: boolean;
	/** Any non-empty string adds a button that calls `onRemove`. */
	showIcon?: string;
	/** Displays `title` and `title2` in full, for long explanations. */
	showAsInfo?: boolean;
	notCapitalize?: boolean;
	class?: string;
	onRemove?: () => void;
}
