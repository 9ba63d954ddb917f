import { expect, test } from 'vitest';
import {
	listDataDir,
	makeDataDir,
	readDataJson,
	readLibraryFile,
	writeDataFile,
	writeLibraryBlob
} from './files.ts';

test('file functions never throw', async () => {
	expect(await readDataJson('/probe/missing.json')).toBeUndefined();
	expect(await listDataDir('/probe')).toEqual({ result: [], error: true });
	expect(await makeDataDir('/probe')).toBe(false);
	expect(await writeDataFile('/probe/a.json', 'not JSON', false)).toBe(false);
	expect(await readDataJson('/probe/a.json')).toBeUndefined();
	expect(await readDataJson('/probe/a.json', false)).toBe('not JSON');
	const bytes = new Blob([new Uint8Array([0, 255, 7])]);
	expect(await writeLibraryBlob('/serie/1/1/1', bytes)).toBe(false);
	expect(await readLibraryFile('/serie/1/1/1')).toBeTruthy();
});
