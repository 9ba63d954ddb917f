import type { ReaderSettings, SavedReaderSettings, Serie } from '#lib/core/records.ts';
import { DEFAULT_SETTINGS } from '../reader.svelte.ts';

/** Converts the reader settings to the format of the library record. */
export function toSaved(settings: ReaderSettings): SavedReaderSettings {
	return {
		direction: settings.toLeft ? 'sx' : 'dx',
		layout: settings.doublePage ? 'double' : 'single',
		flow: settings.verticalScroll ? 'vertical' : 'horizontal',
		animation: settings.animationOn,
		border: settings.borderCut,
		background: settings.bgColor,
		texture: settings.textureOn,
		shadow: settings.doublePageShadowOn
	};
}

/** Returns the saved settings of a series, or defaults for its category. */
export function openingSettings(
	{ category, loadMode }: Pick<Serie, 'category' | 'loadMode'>,
	saved: Partial<SavedReaderSettings> = {}
): ReaderSettings {
	const {
		direction = category === 'Manga' ? 'sx' : 'dx',
		flow = loadMode === 'chapter' ? 'vertical' : 'horizontal',
		layout = 'single'
	} = saved;
	return {
		...DEFAULT_SETTINGS,
		toLeft: direction === 'sx',
		doublePage: layout === 'double',
		verticalScroll: flow === 'vertical' && layout !== 'double',
		animationOn: saved.animation ?? DEFAULT_SETTINGS.animationOn,
		borderCut: saved.border ?? DEFAULT_SETTINGS.borderCut,
		bgColor: saved.background ?? DEFAULT_SETTINGS.bgColor,
		textureOn: saved.texture ?? DEFAULT_SETTINGS.textureOn,
		doublePageShadowOn: saved.shadow ?? DEFAULT_SETTINGS.doublePageShadowOn
	};
}

/**
 * Sets the page layout. A missing value counts as false, because double-page and vertical layout exclude
 * each other.
 */
export function arrange(
	settings: ReaderSettings,
	{ doublePage = false, verticalScroll = false }: Partial<ReaderSettings>
): void {
	Object.assign(settings, { doublePage, verticalScroll });
}

type Fill = ReaderSettings['hozFill'];

const FIRST_WIDTH = 1.2;
const STEP = 0.2;
const WIDEST = 1.99;

const rounded = (width: number) => Math.round(width * 10) / 10;

export function widen(fill: Fill): Fill {
	if (!fill) return FIRST_WIDTH;
	return fill < WIDEST ? rounded(fill + STEP) : fill;
}

export function narrow(fill: Fill): Fill {
	return fill && fill > FIRST_WIDTH ? rounded(fill - STEP) : false;
}
