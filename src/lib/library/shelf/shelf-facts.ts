import type { LibraryEntry, LibraryUserData } from '#lib/core/records.ts';
import type { ShelfFormat } from './library-filters.ts';

export interface Share {
	done: number;
	total: number;
}

export interface Shares {
	/** Read part of the digital edition, in chapters and in volumes. */
	chapters?: Share;
	volumes?: Share;
	/** Owned volumes of the paper edition. */
	papers?: Share;
}

type Counts = Pick<LibraryEntry, 'digital' | 'digitalChapters' | 'digitalVolumes' | 'paperVolumes'>;

/** Returns how much of a series the user has read or, for paper editions, owns. */
export function sharesOf(serie: Counts, data: LibraryUserData, list: ShelfFormat): Shares {
	const { format = [serie.digital ? 'digital' : 'paper'], paperEditions = [] } = data;
	const { digitalChapters: chapters = 0, digitalVolumes: volumes = 0 } = serie;
	if (format.includes('paper') && (list === 'paper' || !format.includes('digital'))) {
		const owned = Math.max(0, ...paperEditions.map((edition) => edition.volumes.length));
		return { papers: { done: owned, total: Math.max(owned, serie.paperVolumes ?? volumes) } };
	}

	const { status, progress = { volume: 0, chapter: 0, page: 0 } } = data;
	const isBegun = progress.page > 0 || progress.chapter > 1;
	const read = (reached: number, total: number): Share => ({
		done: status === 'completed' ? total : isBegun ? Math.min(reached, total) : 0,
		total
	});
	return {
		...(chapters > 0 && { chapters: read(progress.chapter, chapters) }),
		volumes: read(progress.volume, volumes)
	};
}

/** In percent, counted in chapters if their number is known, otherwise in volumes. */
export function percentOf({ chapters, volumes, papers }: Shares): number {
	const { done, total } = chapters ?? volumes ?? papers ?? { done: 0, total: 0 };
	return total > 0 ? (done / total) * 100 : 0;
}
