import { SIMULPUB_VOLUME, type Edition, type Serie, type Volume } from '#lib/core/records.ts';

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
	isOnlyDigital = false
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
	const images = digitalVolumes
		.filter(({ number }) => number !== SIMULPUB_VOLUME)
		.map(({ number, coverImage }) => ({ number, image: coverImage, variants: [] }));
	if (!isOnlyDigital || images.length === 0) return paper;
	const { image } = images[1] ?? images[0]!;
	return [{ title: 'Edizione digitale', cover: image, images }, ...paper];
}

/** Whether a series' page offers the gallery. False until the volumes are loaded. */
export const hasGallery = ({
	loadMode,
	volumes = [],
	editions = [],
	digital,
	paper
}: Pick<Serie, 'loadMode' | 'volumes' | 'editions' | 'digital' | 'paper'>): boolean =>
	loadMode !== 'chapter' &&
	galleryEntries(volumes, editions, digital && !paper).some(({ images }) => images.length > 0);
