import { apiPost } from './request.ts';

export interface UploadSource {
	/** The content, or an address to read it from. */
	src: Blob | string;
	name: string;
	type: string;
}

/** The service's refusal to take a file. */
interface Refusal {
	status: string | number;
	message: string;
}

interface SignedForm extends Partial<Refusal> {
	url: string;
	fields: Record<string, string> & { key: string };
}

const PICTURE_QUALITY = 0.7;
const SMALL_WIDTH = 1024;
const LARGE_WIDTH = 1920;

/**
 * Stores a file and answers its address, else a refusal, "err compression" or "err": test the
 * answer with `isStored`. The service only signs a form; the bytes go straight to the storage.
 */
export async function uploadFile(
	{ src, name, type }: UploadSource,
	downloadable: boolean,
	filePath: string,
	small = true,
	jwt = ''
): Promise<string | Refusal> {
	if (!filePath) throw new Error('filePath is missing');

	let content = await read(src);
	if (!content) return 'err';
	const isPicture = isStill(type);
	if (isPicture) {
		const picture = await encode(content, small ? SMALL_WIDTH : LARGE_WIDTH);
		if (!picture) return 'err compression';
		content = picture;
	}

	const description = describeFile(name, type, isPicture ? content.type : undefined);
	const answer = await apiPost<Partial<SignedForm> | undefined>('/upload', {
		params: { jwt },
		body: { ...description, filePath, downloadable }
	});
	if (answer.error) return 'err';
	const { url, fields, status, message = '' } = answer.data ?? {};
	if (status) return { status, message };
	if (!url || !fields) return 'err';

	const form = new FormData();
	for (const [field, value] of Object.entries(fields)) form.append(field, value);
	form.append('file', content);
	const { error } = await apiPost(url, { params: { isUpload: true }, body: form });
	return error ? 'err' : url + fields.key;
}

/** A picture as small as it may be kept until it is stored; nothing for a file that isn't one. */
export async function shrinkPicture(file: Blob): Promise<Blob | undefined> {
	const picture = await encode(file, LARGE_WIDTH);
	// Drawn again, a moving one would stand still.
	return picture && (isStill(file.type) ? picture : file);
}

/** Whatever a file's name says. */
export const isPicture = (file: Blob): Promise<boolean> =>
	createImageBitmap(file).then(
		(picture) => {
			picture.close();
			return true;
		},
		() => false
	);

const isStill = (type: string) => type.startsWith('image/') && type !== 'image/gif';

/** Whether an upload ended with an address. */
export const isStored = (answer: string | object): answer is string =>
	typeof answer === 'string' && /^https?:/.test(answer);

/** Name and media type as the service wants them. */
export function describeFile(name: string, type: string, encodedType?: string) {
	const base = name.replace(/\.[^.]*$/, '');
	return encodedType
		? { fileName: base.replace(/[ +]/g, '_'), mime: encodedType }
		: { fileName: base.replaceAll(' ', '_'), mime: type };
}

async function read(src: Blob | string): Promise<Blob | undefined> {
	if (typeof src !== 'string') return src;
	try {
		const response = await fetch(src);
		return response.ok ? await response.blob() : undefined;
	} catch {
		return undefined;
	}
}

/** Draws a picture again, no wider than asked, as WebP where that can be written. */
async function encode(content: Blob, maxWidth: number): Promise<Blob | undefined> {
	try {
		const picture = await createImageBitmap(content);
		const scale = Math.min(1, maxWidth / picture.width);
		const canvas = document.createElement('canvas');
		canvas.width = Math.round(picture.width * scale);
		canvas.height = Math.max(1, Math.round(picture.height * scale));
		canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
		picture.close();
		const write = (type: string) =>
			new Promise<Blob | undefined>((resolve) => {
				canvas.toBlob((blob) => resolve(blob ?? undefined), type, PICTURE_QUALITY);
			});
		const written = await write('image/webp');
		// WebKit writes a PNG instead: right for what was one, ten times too big for a photo.
		const isPhoto = written?.type === 'image/png' && content.type !== 'image/png';
		return isPhoto ? await write('image/jpeg') : written;
	} catch {
		return undefined;
	}
}
