import { SIMULPUB_VOLUME, type Edition, type Volume } from '#lib/core/records.ts';

export interface GalleryImage {
	number: number;
	image: string;
	/** Other covers of the same volume. */
	variants: string[];
}

/** An edition whose covers can be looked at. */
export interface GalleryEntry {
	title: string;
	/** Stands for the edition in the list of editions. */
	cover?: string;
	images: GalleryImage[];
}

/** The paper editions, or the digital one of a series that has no other. */
export function galleryEntries(
	digitalVolumes: readonly Pick<Volume, 'number' | 'coverImage'>[],
	paperEditions: readonly Edition[],
	isOnlyDigital: boolean
): GalleryEntry[] {
	const paper = paperEditions.map(({ name, volumes }) => ({
		title: name,
		cover: volumes[0]?.coverImage,
		images: volumes.map(({ number, coverImage, gallery = [] }) => ({
			number,
			image: coverImage,
			variants: [...new Set(gallery.map(({ image }) => image))]
		}))
	}));
	if (!isOnlyDigital || digitalVolumes.length < 2) return paper;
	const images = digitalVolumes
		.filter(({ number }) => number !== SIMULPUB_VOLUME)
		.map(({ number, coverImage }) => ({ number, image: coverImage, variants: [] }));
	return [{ title: 'Edizione digitale', cover: digitalVolumes[1]?.coverImage, images }, ...paper];
}
