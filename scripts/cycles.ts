/** Finds import cycles between files, type-only imports included. */
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const files = new Set(globSync('{service,src/lib}/**/*.{ts,svelte}'));
const IMPORT = /^\s*(?:import|export|\}) .*?from '(#lib|\.\.?)\/(.+)';$/gm;

function importsOf(file: string): string[] {
	return [...readFileSync(file, 'utf8').matchAll(IMPORT)]
		.map(([, from = '', path = '']) =>
			from === '#lib' ? join('src/lib', path) : join(dirname(file), from, path)
		)
		.filter((path) => files.has(path));
}

const done = new Set<string>();
const circles: string[][] = [];

function follow(file: string, way: string[]): void {
	const start = way.indexOf(file);
	if (start >= 0) circles.push([...way.slice(start), file]);
	if (start >= 0 || done.has(file)) return;
	for (const next of importsOf(file)) follow(next, [...way, file]);
	done.add(file);
}

for (const file of files) follow(file, []);
for (const circle of circles) console.error(circle.join('\n  → '));
process.exitCode = Number(circles.length > 0);
