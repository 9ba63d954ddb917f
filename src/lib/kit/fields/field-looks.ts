/** How each variant of the text fields looks. An unknown one looks primary. */
export interface FieldLook {
	frame?: string;
	text?: string;
	label?: string;
}

/** A hairline that catches the light from above. */
const GRADIENT_STROKE =
	'before:pointer-events-none before:absolute before:inset-0 before:rounded-[inherit] before:bg-linear-to-b before:from-ink/35 before:to-ink/12 before:p-px before:[mask:linear-gradient(#000_0_0)_content-box_exclude,linear-gradient(#000_0_0)]';

/** Phones zoom into a field whose text is below 16 px, so only a mouse gets the small one. */
const SMALL_TEXT = 'pointer-fine:text-sm';

const RING =
	'ring-1 ring-hairline ring-inset transition-[box-shadow,background-color] duration-150 focus-within:ring-2 focus-within:ring-violet hover:ring-2';
const NO_RING = 'ring-0 hover:ring-0';
const GLASS = `rounded-card bg-ground-deep/40 ${NO_RING} ${GRADIENT_STROKE}`;
const SHADED = `bg-veil-strong ${NO_RING}`;

export const FIELD_FRAME = `relative flex min-h-12 w-full items-center rounded-full bg-veil text-quiet ${RING}`;
/** The browser's own colour for filled-in text would hide it on the dark ground. */
export const FIELD_TEXT =
	'bg-transparent text-base text-ink outline-none placeholder:text-quiet autofill:bg-clip-text autofill:[-webkit-text-fill-color:var(--color-ink)]';
export const FIELD_LABEL = 'text-sm font-bold text-ink';
/** A round button inside a frame. */
export const FIELD_BUTTON =
	'grid size-11 flex-none place-items-center rounded-full text-quiet transition-colors active:text-ink focus-visible:-outline-offset-4';

export const INPUT_LOOKS: Record<string, FieldLook> = {
	primary: {},
	'rounded-left': { frame: 'rounded-r-none' },
	fe: {},
	playlist: { frame: 'h-11 min-h-0' },
	rounded: { frame: 'justify-center', text: 'text-center' },
	new: { frame: 'rounded-cover', label: 'font-normal' },
	popup: { frame: GLASS },
	codes: { frame: `${GLASS} min-h-14`, text: 'px-0 text-center font-title font-semibold' },
	registration: {
		frame: `rounded-none border-b border-hairline bg-transparent focus-within:border-ink focus-within:ring-0 ${NO_RING}`,
		text: 'px-1'
	},
	opinion: { frame: NO_RING },
	invalid: { frame: 'ring-red', text: 'text-red-text' },
	small: { text: SMALL_TEXT },
	library: { frame: `h-12 bg-ground-deep/60 ${NO_RING}` },
	years: { frame: `rounded-cover ${SHADED}`, text: SMALL_TEXT },
	advanced_search: {
		frame: `h-12 rounded-r-none rounded-l-card ${SHADED} [&_.icon]:text-[1.25rem]`
	},
	advanced_search_tablet: { frame: `h-12 rounded-r-none rounded-l-card ${SHADED}` },
	advanced_search_all: { frame: `h-12 rounded-card ${SHADED} [&_.icon]:text-[1.25rem]` },
	advanced_search_tablet_all: { frame: `h-12 rounded-card ${SHADED}` },
	popup_search: { frame: `bg-(image:--gradient-popup) ${NO_RING}` },
	global_search: { frame: 'bg-veil-strong ring-violet/60' },
	filter: { frame: 'max-w-32', text: 'font-bold text-red-text', label: 'text-red-text' },
	rework: { frame: 'rounded-card' },
	hour: { frame: 'h-20 rounded-card', text: 'px-2 text-center font-title text-2xl font-semibold' },
	onlyicon: { frame: 'w-12 justify-center' },
	hidden: { frame: 'hidden' },
	no_cursor: {}
};

export const TEXTAREA_LOOKS: Record<string, FieldLook> = {
	primary: {},
	big: {},
	discussion: { frame: `h-fit rounded-none bg-transparent ${NO_RING}`, text: 'h-fit p-0' },
	comment: { frame: NO_RING, text: 'px-3 py-2' },
	ring: {
		frame: `bg-transparent focus-within:ring-0 ${NO_RING}`,
		text: `rounded-[inherit] ${RING}`
	},
	popup: { frame: GLASS },
	no_cursor: {}
};
