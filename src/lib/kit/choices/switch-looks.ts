const TRACK =
	'flex flex-none cursor-[inherit] appearance-none items-center rounded-full border border-ink/40 bg-veil-strong px-0.5 transition duration-200 before:rounded-full before:bg-ink/86 before:transition before:duration-200';

const SIZES = {
	md: 'h-5 w-9 before:size-3.5 checked:before:translate-x-4',
	lg: 'h-6 w-11 before:size-4.5 checked:before:translate-x-5'
};

export type SwitchSize = keyof typeof SIZES;

interface SwitchColor {
	/** Track of a switch that is on. */
	on: string;
	/** Background of the selected side. */
	chosen: string;
	/** Text on the selected side. */
	text: string;
}

const VIOLET: SwitchColor = {
	on: 'checked:border-violet checked:bg-violet-deep',
	chosen: 'bg-violet-deep/70',
	text: 'text-ink'
};

const COLORS = {
	primary: VIOLET,
	'grey-border': { ...VIOLET, on: 'checked:bg-violet-deep' },
	white: {
		on: 'checked:bg-ink/86 checked:before:bg-ground-deep',
		chosen: 'bg-ink/86',
		text: 'text-on-light'
	},
	gradient: {
		on: 'checked:border-violet checked:bg-(image:--gradient-main)',
		chosen: 'bg-(image:--gradient-main)',
		text: 'text-ink'
	}
} satisfies Record<string, SwitchColor>;

export type SwitchColorName = keyof typeof COLORS;

export const switchColor = (color: SwitchColorName = 'primary') => COLORS[color];

export const switchTrack = (color: SwitchColorName, size: SwitchSize = 'lg') => [
	TRACK,
	SIZES[size],
	switchColor(color).on
];

/** Frame of a switch that displays both sides. */
export const SWITCH_FRAME = 'relative flex rounded-full border border-hairline bg-veil';
