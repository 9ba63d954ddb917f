import { makeLibraryDir, readLibraryFile, writeLibraryBlob } from '#lib/core/files.ts';
import type { Serie } from '#lib/core/records.ts';
import { serieFolder } from '../chapters/device-chapters.ts';

const LIMIT_MS = 15_000;

/** Of a volume, or of the whole series. */
const coverFolder = (pathName: string, volume?: number) =>
	`${serieFolder(pathName)}/images${volume === undefined ? '' : `/${volume}`}`;
const coverFile = (pathName: string, volume?: number) =>
	`${coverFolder(pathName, volume)}/coverImage.webp`;

/** The covers by which a chapter is found without a network. It can be read without them. */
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
		// The next chapter tries it again.
	}
}

/** Several pictures on a screen may show one. */
const addresses = new Map<string, Promise<string | undefined>>();

/** The address under which a stored cover can be drawn. */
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
