import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { Bench } from './run.ts';

/** Prints the size of each worker, since an import can enlarge it unnoticed. */
export async function measure({ site, print }: Bench): Promise<void> {
	const folder = join(site, '_app/immutable/workers');
	for (const file of readdirSync(folder)) {
		const size = statSync(join(folder, file)).size / 1024;
		print(file.replace(/-.{8}\.js$/, ''), `${size.toFixed(1)} KB`);
	}
}
