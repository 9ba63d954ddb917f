import { makeLibraryDir, readLibraryFile, writeLibraryBlob } from '#lib/core/files.ts';
import type { Serie } from '#lib/core/records.ts';
import { serieFolder } from '../chapters/device-chapters.ts';

const LIMIT_MS = 15_000;

/** Directory of the cover of a volume, or of the series if `volume` is undefined. */
const coverFolder = (pathName: string, volume?: number) =>
	`${serieFolder(pathName)}/images${volume === undefined ? '' : `/${volume}`}`;
const coverFile = (pathName: string, volume?: number) =>
	`${coverFolder(pathName, volume)}/coverImage.webp`;

/**
 * Downloads the covers of the series and of one volume for offline use. Errors are ignored, because
 * chapters can be read without covers.
 */
export async function storeCovers(
	{ pathName, coverImage, volumes = [] }: Serie,
	volume: number
): Promise<void> {
	const address = volumes.find(({ number }) => number === volume)?.coverImage;
	await Promise.all([storeCover(coverImage, pathName), storeCover(address, pathName, volume)]);
}

async function storeCover(address: string | undefined, pathName: string, volume?: number) {
	const file = coverFile(pathName, volume);
	if (!address || (await readLibraryFile(file))) return;
	try {
		const answer = await fetch(address, { signal: AbortSignal.timeout(LIMIT_MS) });
		if (!answer.ok) return;
		await makeLibraryDir(coverFolder(pathName, volume));
		await writeLibraryBlob(file, await answer.blob());
	} catch {
		// The cover is requested again with the next chapter's download.
	}
}

/** Object URLs of stored covers, shared by all images on the screen. */
const addresses = new Map<string, Promise<string | undefined>>();

/** Returns an object URL for a stored cover. */
export function deviceCover(pathName: string, volume?: number): Promise<string | undefined> {
	const file = coverFile(pathName, volume);
	const address = addresses.get(file) ?? readCover(file);
	addresses.set(file, address);
	return address;
}

async function readCover(file: string): Promise<string | undefined> {
	const content = await readLibraryFile(file);
	if (!content) addresses.delete(file);
	if (content instanceof Blob) return URL.createObjectURL(content);
	return content && `data:image/webp;base64,${content}`;
}
