import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';

/** Hash of the drawing code, so that changes of the code invalidate the cached pictures. */
const version = readdirSync(import.meta.dirname)
	.filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
	.sort()
	.reduce(
		(hash, name) => hash.update(readFileSync(join(import.meta.dirname, name))),
		createHash('sha256')
	)
	.digest('hex')
	.slice(0, 12);
const folder = join(import.meta.dirname, '..', '.cache', 'art', version);
const underWay = new Map<string, Promise<unknown>>();

/**
 * Returns the cached result for a key, or calls `draw` and stores its result.
 * Concurrent requests for the same key share one call; disk errors are ignored.
 */
export function cached<T>(key: string, draw: () => Promise<T>): Promise<T> {
	const running = underWay.get(key) as Promise<T> | undefined;
	if (running) return running;
	const work = readOrDraw(key, draw).finally(() => underWay.delete(key));
	underWay.set(key, work);
	return work;
}

async function readOrDraw<T>(key: string, draw: () => Promise<T>): Promise<T> {
	const file = join(folder, createHash('sha256').update(key).digest('hex').slice(0, 40));
	try {
		return deserialize(await readFile(file)) as T;
	} catch {
		const made = await draw();
		await save(file, serialize(made));
		return made;
	}
}

async function save(file: string, content: Buffer): Promise<void> {
	// Writes a temporary file and renames it, so that other requests never read a partial file.
	const part = `${file}.${process.pid}`;
	try {
		await mkdir(folder, { recursive: true });
		await writeFile(part, content);
		await rename(part, file);
	} catch {
		// The cache is optional: without it, the picture is drawn again.
	}
}
