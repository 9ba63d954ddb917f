import { afterEach, expect, test, vi } from 'vitest';
import { CatalogueBuild } from './catalogue-build.ts';
import { Catalogue } from './catalogue.ts';

afterEach(() => vi.unstubAllGlobals());

const rowOf = (pathName: string, title: string) => [
	...[pathName, '', title, '', '', true, true, 0, 0, 0, '', '', 'Manga', [], [], ['Ada Riva']],
	...[[], '', true, ...Array.from({ length: 17 }, () => null)]
];

const NoWorker = class {
	constructor() {
		throw new DOMException('Refused', 'SecurityError');
	}
};
const LostWorker = class extends Worker {
	constructor() {
		super('/no-such-file.js', { type: 'module' });
	}
};

test.each([
	['a worker', Worker],
	['no worker', NoWorker],
	['a worker that does not load', LostWorker]
])('builds the catalogue with %s', async (_, worker) => {
	vi.stubGlobal('Worker', worker);
	const build = new CatalogueBuild();
	const rows = [rowOf('sky', 'Blue «sky» ☁'), rowOf('sea', 'Mare')];
	build.add({ cursor: '0', hash: 'a', chunk: JSON.stringify(rows.flat()) });
	build.add({ cursor: '1', hash: 'b', chunk: '[1' });
	build.add({ cursor: '2', hash: 'c', chunk: JSON.stringify(rowOf('sea', 'Il mare')) });
	const data = await build.finish();
	expect(data.hashes).toEqual({ 0: 'a', 2: 'c' });
	const titles = new Catalogue(data).find('riva').slice();
	expect(titles.map(({ title }) => title.it)).toEqual(['Blue «sky» ☁', 'Il mare']);
});
