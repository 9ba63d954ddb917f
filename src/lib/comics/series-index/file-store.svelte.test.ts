/*
 * Runs one sequence on a single directory: first empty, then with three chunks, finally with one
 * file cut short and one obsolete. Each step depends on the files left by the previous one.
 */
import { expect, test } from 'vitest';
import { readDataJson, removeDataDir, SEARCH_ENGINE_PATH, writeDataFile } from '#lib/core/files.ts';
import { loadFiles, saveFile } from './file-store.ts';

const load = () => Array.fromAsync(loadFiles());

test('stores chunks as files, resets hashes of damaged ones and deletes obsolete ones', async () => {
	await removeDataDir(SEARCH_ENGINE_PATH);
	expect(await load()).toEqual([]);
	const entries = ['0', '1', '../2'].map((cursor) => ({
		cursor,
		hash: 'h1.1.5',
		chunk: `["${cursor}"]`
	}));
	await Promise.all(entries.map((entry) => saveFile(entry)));
	expect(await load()).toEqual(expect.arrayContaining(entries));
	expect(await readDataJson('/2.json')).toBeUndefined();

	// The text ends within the header, so parsing fails and `loadFile` falls back to an empty hash
	// and chunk, with the cursor from the file name.
	await writeDataFile(`${SEARCH_ENGINE_PATH}/1.json`, '{"cursor":"1","ha', false);
	await saveFile({ ...entries[0]!, hash: 'new1.1.5' }, ['../2']);
	expect(await load()).toEqual([
		{ cursor: '0', hash: 'new1.1.5', chunk: '["0"]' },
		{ cursor: '1', hash: '', chunk: '' }
	]);
});
