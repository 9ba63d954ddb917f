import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';

/** Changed drawing code asks for new pictures, so its own text is the version. */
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
 * What `draw` makes for a key, kept on disk. Requests for one key at a time share one drawing,
 * and a disk that refuses only costs the time of drawing anew.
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
		await keep(file, serialize(made));
		return made;
	}
}

async function keep(file: string, content: Buffer): Promise<void> {
	// Written aside and moved, so that nobody reads half a file.
	const part = `${file}.${process.pid}`;
	try {
		await mkdir(folder, { recursive: true });
		await writeFile(part, content);
		await rename(part, file);
	} catch {
		// The picture is there all the same.
	}
}
