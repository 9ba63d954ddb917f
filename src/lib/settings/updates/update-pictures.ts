interface UpdatePictures {
	folder: string;
	narrow: string[];
	/** Images for wide screens, if they differ from `narrow`. */
	wide?: string[];
}

/** Images of each update by its number. */
const UPDATES: Record<string, UpdatePictures> = {
	'0003': {
		folder: '2024_07_A',
		narrow: ['mobile_lettore', 'mobile_bacheca', 'mobile_abbonamento', 'mobile_search']
	},
	'0004': {
		folder: '2025_04_A',
		narrow: ['mobile_navigation', 'mobile_menu', 'mobile_community'],
		wide: ['tablet_navigation', 'tablet_menu', 'tablet_community']
	}
};

const LATEST_UPDATE = '0004';

/** Returns the image URLs of an update, or of the latest one if the number is unknown. */
export function slidesOf(updateNumber: string, isWide: boolean): string[] {
	const { folder, narrow, wide = narrow } = UPDATES[updateNumber] ?? UPDATES[LATEST_UPDATE]!;
	return (isWide ? wide : narrow).map((name) => `/images/updates/${folder}/${name}.webp`);
}
