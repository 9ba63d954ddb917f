import type { Snippet } from 'svelte';
import type { HTMLInputAttributes } from 'svelte/elements';
import type { InputVariant } from './field-looks.ts';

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
	/** The look; see `field-looks.ts`. "onlyicon" hides the field until its icon is tapped. */
	variant?: InputVariant;
	/** May hold simple markup. */
	label?: string | null;
	required?: boolean;
	/** An icon after the label that explains the field. */
	labelIcon?: string;
	labelIconTitle?: string;
	disabled?: boolean;
	readonly?: boolean;
	/** What is wrong and what to do; gone with the next edit. */
	error?: string;
	errorClass?: string;
	errorAbsolute?: boolean;
	permanentError?: boolean;
	leftIcon?: string;
	leftImage?: string;
	leftSlot?: Snippet;
	/** "visibility" lets the user look at a password. */
	rightIcon?: string;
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
	/** Keeps the navigation bar on screen while the user types here. */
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
