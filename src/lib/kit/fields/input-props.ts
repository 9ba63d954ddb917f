import type { Snippet } from 'svelte';
import type { HTMLInputAttributes } from 'svelte/elements';
import type { InputVariant } from './field-looks.ts';
import type { IconName } from '../media/icons.ts';

type Native = Pick<
	HTMLInputAttributes,
	| 'placeholder'
	| 'min'
	| 'max'
	| 'step'
	| 'multiple'
	| 'accept'
	| 'name'
	| 'inputmode'
	| 'autocapitalize'
	| 'autocorrect'
	| 'enterkeyhint'
>;

export interface InputProps extends Native {
	value?: string;
	type?: string;
	/** "onlyicon" hides the field until its icon is tapped. */
	variant?: InputVariant;
	/** May contain simple HTML. */
	label?: string | null;
	required?: boolean;
	/** Info icon after the label; its tooltip displays `labelIconTitle`. */
	labelIcon?: IconName;
	labelIconTitle?: string;
	disabled?: boolean;
	readonly?: boolean;
	/** Error message; cleared by the next edit. */
	error?: string;
	errorClass?: string;
	errorAbsolute?: boolean;
	permanentError?: boolean;
	leftIcon?: IconName;
	leftImage?: string;
	leftSlot?: Snippet;
	/** Icon name. "visibility" adds a button that shows or hides the password. */
	rightIcon?: IconName;
	rightIconClass?: string;
	notShowRightDelete?: boolean;
	withSelect?: boolean;
	selectValue?: unknown;
	options?: { value: unknown; text: string }[];
	pattern?: string;
	minLength?: number | string;
	maxLength?: number | string;
	autocomplete?: string;
	ariaDescribedBy?: string;
	ariaLabel?: string;
	id?: string;
	advanced?: boolean;
	/** Keeps the navigation bar visible while the field has the focus. */
	preventFocusOnInputEvent?: boolean;
	inputEl?: HTMLInputElement;
	wrapperClass?: string;
	containerClass?: string;
	inputClass?: string;
	class?: string;
	oninput?: (detail: { value: string }) => void;
	onchange?: (event: Event) => void;
	onfocus?: (detail: { e: FocusEvent }) => void;
	onfocusout?: (detail: { e: FocusEvent }) => void;
	onclick?: (detail: { target: MouseEvent }) => void;
	onkeydown?: (event: KeyboardEvent) => void;
	onRightIconClick?: () => void;
	onLeftIconClick?: () => void;
	onLeftImageClick?: () => void;
}
