import { apiPost } from './request.ts';

export interface UploadSource {
	/** The file's content, or a URL to load it from. */
	src: Blob | string;
	name: string;
	type: string;
}

/** Error response of the upload endpoint. */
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
/** Timeout for an upload, to which the time for the file at a low speed is added. */
const UPLOAD_LIMIT_MS = 180_000;
const LOW_SPEED_BYTES_PER_MS = 20;

/**
 * Uploads a file and returns its URL, or an error: check the result with `isStored`. The service only
 * signs the upload form; the file is sent directly to the storage provider.
 */
export async function uploadFile(
	{ src, name, type }: UploadSource,
	downloadable: boolean,
	filePath: string,
	small = true,
	jwt = ''
): Promise<string | Refusal> {
	if (!filePath) throw new Error('filePath is missing');

	const original = await read(src);
	if (!original) return 'err';
	const picture = await encode(original, small ? SMALL_WIDTH : LARGE_WIDTH);
	if (!picture && type.startsWith('image/')) return 'err compression';
	const content = picture ?? original;

	const description = describeFile(name, type, picture?.type);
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
	const limit = UPLOAD_LIMIT_MS + content.size / LOW_SPEED_BYTES_PER_MS;
	const { error } = await apiPost(url, { params: { isUpload: true }, body: form, limit });
	return error ? 'err' : url + fields.key;
}

/**
 * Scales a picture down to the largest size that will be stored. Returns undefined if the file isn't a
 * picture.
 */
export const shrinkPicture = (file: Blob): Promise<Blob | undefined> => encode(file, LARGE_WIDTH);

/** Decodes the file, because names and media types can be wrong. */
export const isPicture = (file: Blob): Promise<boolean> =>
	createImageBitmap(file).then(
		(picture) => {
			picture.close();
			return true;
		},
		() => false
	);

/** Whether the result of `uploadFile` is the URL of a stored file. */
export const isStored = (answer: string | object): answer is string =>
	typeof answer === 'string' && /^https?:/.test(answer);

/**
 * Returns the file name and media type for the upload request. The service wants names without spaces.
 */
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

/**
 * Re-encodes a picture with a maximum width, as WebP if the browser supports it. Returns undefined if the
 * file can't be decoded. Its media type doesn't tell whether it is a picture: it may be missing or wrong.
 */
async function encode(content: Blob, maxWidth: number): Promise<Blob | undefined> {
	try {
		const canvas = document.createElement('canvas');
		const write = (type: string) =>
			new Promise<Blob | undefined>((resolve) => {
				canvas.toBlob((blob) => resolve(blob ?? undefined), type, PICTURE_QUALITY);
			});
		// WebKit writes PNG instead of WebP. Checked while the canvas is empty, because that takes seconds for
		// a photo.
		const type = (await write('image/webp'))?.type;

		const picture = await createImageBitmap(content);
		const scale = Math.min(1, maxWidth / picture.width);
		canvas.width = Math.round(picture.width * scale);
		canvas.height = Math.max(1, Math.round(picture.height * scale));
		canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
		picture.close();
		// Re-encoding an animated picture would only keep its first frame.
		if ((await content.slice(0, 4).text()) === 'GIF8')
			return content.slice(0, content.size, 'image/gif');
		// As PNG, photos would be about ten times larger than as JPEG.
		const isPhoto = type === 'image/png' && content.type !== 'image/png';
		return await write(isPhoto ? 'image/jpeg' : 'image/webp');
	} catch {
		return undefined;
	}
}
