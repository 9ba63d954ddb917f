const SOLID = 'bg-veil-strong text-ink active:bg-veil';
const BARE = 'bg-transparent text-ink active:bg-veil';

/**
 * CSS classes per variant. Each action has one look in the whole app: "primary" for reading and a screen's
 * main action, "buy_special" for buying ("buy" beside another main action), "secondary" for adding, "red"
 * for deleting, "redAlarm" for deleting after a confirmation.
 */
export const BUTTON_LOOKS = {
	primary:
		'bg-(image:--gradient-main) text-ink shadow-[inset_0_1px_rgb(255_255_255/22%),0_6px_18px_rgb(91_75_208/35%)]',
	secondary: SOLID,
	'only-text': BARE,
	'just-hover': `${BARE} hover:bg-veil`,
	gradientHover: `${BARE} hover:bg-(image:--gradient-main)`,
	transparent: BARE,
	secondaryBlur: 'bg-scrim text-ink ring-1 ring-hairline ring-inset frosted active:bg-veil-strong',
	red: 'bg-red text-on-light active:brightness-90',
	redAlarm: 'bg-red/15 text-red-text active:bg-red/25',
	grey_outline: 'border border-hairline bg-transparent text-ink active:bg-veil',
	neutral: 'bg-transparent text-ink',
	filters: 'w-full justify-between rounded-card bg-veil px-4 text-ink active:bg-veil-strong',
	nav: 'bg-transparent text-quiet',
	chapter: 'relative overflow-hidden rounded-cover bg-veil text-ink active:bg-veil-strong',
	subscription: 'bg-amber text-on-light active:brightness-90',
	buy: 'bg-veil-strong text-amber active:bg-veil',
	buy_special: 'bg-amber text-on-light active:brightness-90',
	reader: BARE,
	// Chips are lower than a touch target should be, so the pseudo-element extends the tappable area.
	chip_style:
		'relative min-h-9 bg-veil px-3.5 text-sm font-medium text-ink before:absolute before:inset-x-0 before:-inset-y-1 active:bg-veil-strong',
	options: BARE,
	app_options: BARE
};

export type ButtonVariant = keyof typeof BUTTON_LOOKS;

/** Variants without a layout of their own: the parent component arranges the button's content. */
export const PLAIN_VARIANTS: readonly ButtonVariant[] = ['neutral', 'filters', 'chapter'];

/** Maps a variant name from the service. Names unknown to this version of the app become "secondary". */
export const variantOf = (name: string = 'primary'): ButtonVariant =>
	Object.hasOwn(BUTTON_LOOKS, name) ? (name as ButtonVariant) : 'secondary';
