/*
 * Runs uploadFile with real canvas drawing and image decoding; only fetch is replaced. The stub
 * accepts a form sent to the storage URL and answers other requests with a signed form. A
 * completed upload thus records two calls, signing and then storing, which the tests read from the
 * end of the list.
 */
import { expect, test, vi } from 'vitest';
import { uploadFile } from './upload.ts';

const STORAGE = 'https://storage.example/';
const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>(async (url) =>
	url === STORAGE
		? new Response(null, { status: 204 })
		: Response.json({ url: STORAGE, fields: { policy: 'signed', key: 'userImage/1.webp' } })
);
vi.stubGlobal('fetch', send);

const paint = async (width: number, type = 'image/png') => {
	const canvas = new OffscreenCanvas(width, width / 2);
	canvas.getContext('2d')!.fillRect(0, 0, 10, 10);
	return { src: await canvas.convertToBlob({ type }), name: 'Io.png', type };
};

// The default limit is 1024 px: 3000 by 1500 is scaled by 1024 / 3000 to 1024 by 512, while 800 by
// 400 stays, since the scale never exceeds 1.
test.each([
	[3000, 1024],
	[800, 800]
])('stores a picture of %i px as WebP with %i px', async (width, expected) => {
	const address = await uploadFile(await paint(width), false, 'userImage/1');
	expect(address).toBe(`${STORAGE}userImage/1.webp`);

	const [asked, stored] = send.mock.calls.slice(-2).map(([, init]) => init.body);
	expect(JSON.parse(asked as string)).toMatchObject({ fileName: 'Io', mime: 'image/webp' });
	const form = stored as FormData;
	expect([...form.keys()]).toEqual(['policy', 'key', 'file']);
	const picture = await createImageBitmap(form.get('file') as Blob);
	expect([picture.width, picture.height]).toEqual([expected, expected / 2]);
});

test('falls back to JPEG without WebP support', async () => {
	const { toBlob } = HTMLCanvasElement.prototype;
	const limited = vi.spyOn(HTMLCanvasElement.prototype, 'toBlob');
	limited.mockImplementation(function (this: HTMLCanvasElement, callback, type, quality) {
		toBlob.call(this, callback, type === 'image/webp' ? 'image/png' : type, quality);
	});
	// A JPEG source is written as JPEG. A PNG source is still requested as WebP, which the mock
	// turns into PNG.
	for (const type of ['image/jpeg', 'image/png']) {
		await uploadFile(await paint(10, type), false, 'userImage/1');
		expect(JSON.parse(send.mock.calls.at(-2)![1].body as string)).toMatchObject({ mime: type });
	}
	limited.mockRestore();
});

test.each([new Response(null, { status: 204 }), Response.json(null)])(
	'fails if the service doesn’t sign the upload',
	async (answer) => {
		send.mockResolvedValueOnce(answer);
		expect(await uploadFile(await paint(10), false, 'userImage/1')).toBe('err');
	}
);

test('doesn’t upload a file that isn’t a picture', async () => {
	// Drops the calls of earlier tests but keeps the stub's answers, so the last check counts this
	// upload alone.
	send.mockClear();
	const broken = { src: new Blob(['x']), name: 'x.png', type: 'image/png' };
	expect(await uploadFile(broken, false, 'userImage/1')).toBe('err compression');
	expect(send).not.toHaveBeenCalled();
});
