import { SIMULPUB_VOLUME, type Edition, type Volume } from '#lib/core/records.ts';

export interface GalleryImage {
	number: number;
	image: string;
	/** URLs of alternative covers. */
	variants: string[];
}

/** Edition with its covers. */
export interface GalleryEntry {
	title: string;
	/** Cover displayed in the list of editions. */
	cover?: string;
	images: GalleryImage[];
}

/** Returns the paper editions, or the digital edition if there is no other. */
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
