/** Size of a page, and the margins to crop. */
export interface PageGeometry {
	width: number;
	height: number;
	cropLeft: number;
	cropRight: number;
	cropTop: number;
	cropBottom: number;
}

/** Decoded page file: image slices from top to bottom. */
export interface PagePayload {
	slices: Blob[];
	geometry: PageGeometry;
}

const DIRECTORY_END = 0x06054b50;
const DIRECTORY_END_SIZE = 22;

/** Parses a page file, which is an uncompressed ZIP archive. Throws if it is damaged or truncated. */
export async function readPayload(file: Blob): Promise<PagePayload> {
	const bytes = await file.arrayBuffer();
	const view = new DataView(bytes);
	const end = file.size - DIRECTORY_END_SIZE;
	if (view.getUint32(end, true) !== DIRECTORY_END) throw new Error('This is no page.');

	const slices: Blob[] = [];
	let geometry: PageGeometry | undefined;
	let entry = view.getUint32(end + 16, true);
	for (let left = view.getUint16(end + 10, true); left > 0; left--) {
		const size = view.getUint32(entry + 24, true);
		const nameLength = view.getUint16(entry + 28, true);
		const name = textOf(new Uint8Array(bytes, entry + 46, nameLength));
		const header = view.getUint32(entry + 42, true);
		const start =
			header + 30 + view.getUint16(header + 26, true) + view.getUint16(header + 28, true);
		if (name.endsWith('.json')) {
			geometry = readGeometry(textOf(new Uint8Array(bytes, start, size)));
		} else slices.push(file.slice(start, start + size, 'image/webp'));
		entry += 46 + nameLength + view.getUint16(entry + 30, true) + view.getUint16(entry + 32, true);
	}
	if (!geometry || slices.length === 0) throw new Error('The page is empty.');
	return { slices, geometry };
}

/** Checks the ZIP end record, which error messages and truncated files lack. */
export async function isPageFile(file: Blob): Promise<boolean> {
	const end = new DataView(await file.slice(-DIRECTORY_END_SIZE).arrayBuffer());
	return end.byteLength === DIRECTORY_END_SIZE && end.getUint32(0, true) === DIRECTORY_END;
}

const textOf = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

function readGeometry(text: string): PageGeometry {
	const { width, height, ...box } = JSON.parse(text) as PageGeometry;
	const whole = { cropLeft: 0, cropRight: width, cropTop: 0, cropBottom: height };
	return { width, height, ...whole, ...('cropLeft' in box && box) };
}
