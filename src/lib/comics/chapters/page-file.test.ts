import { zipSync, type Zippable } from 'fflate';
import { expect, test } from 'vitest';
import { isPageFile, readPayload } from './page-file.ts';

const text = (value: string) => new TextEncoder().encode(value);

function pageFile(geometry: object): Blob {
	const entries: Zippable = {
		'slice-00.webp': [text('upper'), { extra: { 7: text('more') } }],
		'slice-01.webp': text('lower half'),
		'geometry.json': text(JSON.stringify(geometry))
	};
	return new Blob([zipSync(entries, { level: 0 }) as BlobPart]);
}

test('returns the slices in order, and the full size without crop data', async () => {
	const { slices, geometry } = await readPayload(pageFile({ width: 1000, height: 1500 }));
	expect(await Promise.all(slices.map((slice) => slice.text()))).toEqual(['upper', 'lower half']);
	expect(geometry).toEqual({
		...{ width: 1000, height: 1500 },
		...{ cropLeft: 0, cropRight: 1000, cropTop: 0, cropBottom: 1500 }
	});
	const box = { cropLeft: 40, cropRight: 960, cropTop: 30, cropBottom: 1470 };
	const cut = await readPayload(pageFile({ width: 1000, height: 1500, ...box }));
	expect(cut.geometry).toMatchObject(box);
});

test('rejects truncated and invalid files', async () => {
	const whole = pageFile({ width: 1, height: 1 });
	await expect(readPayload(whole.slice(0, -40))).rejects.toThrow();
	await expect(readPayload(new Blob(['<html>Bad gateway</html>']))).rejects.toThrow();
	await expect(readPayload(new Blob())).rejects.toThrow();
	const files = [whole, whole.slice(0, -40), new Blob(['<html>Bad gateway</html>']), new Blob()];
	expect(await Promise.all(files.map(isPageFile))).toEqual([true, false, false, false]);
});
