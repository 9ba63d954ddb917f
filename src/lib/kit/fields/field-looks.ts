/** CSS classes of a text field's parts. */
export interface FieldLook {
	frame?: string;
	text?: string;
	label?: string;
}

const NO_RING = 'ring-0 hover:ring-0';
/** Border that is brighter at the top. */
const GRADIENT_STROKE =
	'before:pointer-events-none before:absolute before:inset-0 before:rounded-[inherit] before:bg-linear-to-b before:from-ink/35 before:to-ink/12 before:p-px before:[mask:linear-gradient(#000_0_0)_content-box_exclude,linear-gradient(#000_0_0)]';

/** Default frame: a pill. The other frames override some of its classes. */
export const FIELD_FRAME =
	'relative flex min-h-12 w-full items-center rounded-full room-scale bg-veil text-quiet ring-1 ring-hairline ring-inset transition-[box-shadow,background-color] duration-150 focus-within:ring-2 focus-within:ring-violet hover:ring-2';
export const FORM_FRAME = `rounded-card bg-ground-deep/40 ${NO_RING} ${GRADIENT_STROKE}`;
export const EDITOR_FRAME =
	'rounded-card bg-black/25 inset-ring inset-ring-hairline transition-shadow focus-within:inset-ring-violet';
/** For fields that are on a panel with other controls, e.g. filters. */
const PANEL_FRAME = `rounded-card bg-veil-strong ${NO_RING}`;
/** For fields inside another element's frame. */
const NO_FRAME = `rounded-none bg-transparent focus-within:ring-0 ${NO_RING}`;

/** Without the `autofill` classes, browsers make filled-in text unreadable on the dark background. */
export const FIELD_TEXT =
	'bg-transparent text-base text-ellipsis text-ink outline-none placeholder:text-quiet autofill:bg-clip-text autofill:[-webkit-text-fill-color:var(--color-ink)]';
/** Phones zoom into fields with text below 16 px, so only devices with a mouse use small text. */
const SMALL_TEXT = 'pointer-fine:text-sm';
export const FIELD_LABEL = 'text-sm font-bold text-ink';
export const FIELD_BUTTON =
	'grid size-11 flex-none place-items-center rounded-full text-quiet transition-colors active:text-ink focus-visible:-outline-offset-4';

const FORM: FieldLook = { frame: FORM_FRAME };
const PANEL: FieldLook = { frame: PANEL_FRAME };
const PANEL_LEFT: FieldLook = { frame: `${PANEL_FRAME} rounded-r-none` };

export const INPUT_LOOKS = {
	primary: {},
	'rounded-left': { frame: '@min-[13rem]:rounded-r-none', text: 'pr-0' },
	fe: {},
	playlist: { frame: 'min-h-11' },
	rounded: {},
	small: { text: SMALL_TEXT },
	library: {},
	global_search: {},
	invalid: { frame: 'ring-red', text: 'text-red-text' },
	filter: { frame: 'max-w-32', text: 'font-bold text-red-text', label: 'text-red-text' },

	popup: FORM,
	registration: FORM,
	rework: FORM,
	new: { ...FORM, label: 'font-normal' },
	codes: { frame: `${FORM_FRAME} min-h-14`, text: 'px-0 text-center font-title font-semibold' },
	hour: {
		frame: `${FORM_FRAME} min-h-20`,
		text: 'px-2 text-center font-title text-2xl font-semibold'
	},

	advanced_search: PANEL_LEFT,
	advanced_search_tablet: PANEL_LEFT,
	advanced_search_all: PANEL,
	advanced_search_tablet_all: PANEL,
	popup_search: PANEL,
	years: { ...PANEL, text: SMALL_TEXT },

	opinion: { frame: NO_FRAME },
	onlyicon: { frame: 'w-12 justify-center' },
	hidden: { frame: 'hidden' },
	no_cursor: {}
} satisfies Record<string, FieldLook>;

export type InputVariant = keyof typeof INPUT_LOOKS;

export const TEXTAREA_LOOKS = {
	primary: FORM,
	big: FORM,
	ring: FORM,
	popup: FORM,
	no_cursor: FORM,
	comment: { frame: NO_FRAME, text: 'px-3 py-2' },
	discussion: { frame: `h-fit ${NO_FRAME}`, text: 'h-fit p-0' }
} satisfies Record<string, FieldLook>;

export type TextareaVariant = keyof typeof TEXTAREA_LOOKS;
