import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright';
import { build, type Rolldown } from 'vite';
import type { SearchCriteria } from '../src/lib/comics/series-index/criteria.ts';
import { median } from './measuring.ts';
import type { Bench } from './run.ts';

const SERIES = 12_000;
const ROW = 36;
const PER_CHUNK = 60;
const VERSION = '1.1.5';

type Index = typeof import('../src/lib/comics/series-index/series-index.ts');

const SEARCHES: [string, SearchCriteria?][] = [
	['ca', {}],
	['cuore', {}],
	['il robot che', { mustBeDigital: true }],
	['capitam ritarfo', {}],
	['la', { sort: { field: 'title', direction: 'asc' } }],
	['', { sort: { field: 'title', direction: 'asc' }, mustBeDigital: true }],
	['', { sort: { field: 'ranking', direction: 'asc' }, selectedCategories: ['Manga'] }],
	['', { sort: { field: 'startDate' }, mustHaveGenres: ['Azione', 'Horror'], maxPrice: 6 }],
	['', { fromYear: 2015, toYear: 2022, mustNotHaveGenres: ['Horror'] }]
];

/** Creates index files with 12,000 series, by repeating those of the stand-in with different titles. */
async function makeFiles(serviceUrl: string): Promise<Map<string, Buffer>> {
	const names: string[] = await (await fetch(`${serviceUrl}/hashtable-${VERSION}.json`)).json();
	const rows: unknown[][] = [];
	for (const name of names) {
		const { body } = await fetch(`${serviceUrl}/${name}.json.gz`);
		const stream = body!.pipeThrough(new DecompressionStream('gzip'));
		const values = (await new Response(stream).json()) as unknown[];
		for (let at = 0; at < values.length; at += ROW) rows.push(values.slice(at, at + ROW));
	}
	const wordOf = (n: number) => (n * 7919 + 46_656).toString(36).replace(/\d/g, 'a');
	const series = Array.from({ length: SERIES }, (_, n) => {
		const row = [...rows[n % rows.length]!];
		row[0] = `${row[0]}-${n}`;
		row[2] = `${row[2]} ${wordOf(n)}`;
		row[9] = (n * 31) % SERIES;
		return row;
	});

	const files = new Map<string, Buffer>();
	for (let at = 0; at < SERIES; at += PER_CHUNK) {
		const text = JSON.stringify(series.slice(at, at + PER_CHUNK).flat());
		files.set(`${at / PER_CHUNK}-bench${VERSION}.json.gz`, gzipSync(text));
	}
	const entries = [...files.keys()].map((name) => name.replace('.json.gz', ''));
	return files.set(`hashtable-${VERSION}.json`, Buffer.from(JSON.stringify(entries)));
}

/** Makes the app load a search index with 12,000 series. */
export async function growIndex(page: Page, serviceUrl: string): Promise<void> {
	const files = await makeFiles(serviceUrl);
	await page.route(/\.json(\.gz)?$/, (route) => {
		const body = files.get(route.request().url().split('/').at(-1)!);
		return body ? route.fulfill({ body }) : route.continue();
	});
}

/** Bundles only the search index, so that the rest of the app doesn't affect the measurement. */
async function bundle(): Promise<Map<string, string>> {
	const result = (await build({
		configFile: false,
		logLevel: 'silent',
		build: {
			write: false,
			lib: {
				entry: 'src/lib/comics/series-index/series-index.ts',
				formats: ['es'],
				fileName: 'index'
			},
			rolldownOptions: { output: { codeSplitting: false } }
		}
	})) as Rolldown.RolldownOutput[];
	return new Map(
		result[0]!.output.map((file) => [
			`/${file.fileName}`,
			String(file.type === 'chunk' ? file.code : file.source)
		])
	);
}

/** Loads the search index from the service, or only from the device's storage. */
const load = (page: Page, sync: boolean) =>
	page.evaluate(
		async ([sync, chunks]) => {
			const { createAppSearchIndex, seriesIndex }: Index = await import('/index.js' as string);
			let longest = 0;
			const observer = new PerformanceObserver((list) => {
				for (const { duration } of list.getEntries()) longest = Math.max(longest, duration);
			});
			observer.observe({ type: 'longtask' });
			const begin = performance.now();
			await (sync ? createAppSearchIndex() : seriesIndex.loaded);
			const time = performance.now() - begin;
			await new Promise((resolve) => setTimeout(resolve, 500));
			observer.disconnect();

			// Waits until all index files are stored in the background.
			for (let stored = 0; stored < chunks;) {
				stored = 0;
				for await (const _ of await seriesIndex.loadHashTable()) stored++;
			}
			return { time, longest, series: seriesIndex.textIndex.size };
		},
		[sync, SERIES / PER_CHUNK] as const
	);

export async function measure({ openPage, serviceUrl, print }: Bench): Promise<void> {
	const [files, scripts] = await Promise.all([makeFiles(serviceUrl), bundle()]);
	const page = await openPage({ slower: 4 });
	await page.route(/hashtable|\.json\.gz/, (route) =>
		route.fulfill({
			body: files.get(new URL(route.request().url()).pathname.slice(1)),
			headers: { 'access-control-allow-origin': '*' }
		})
	);
	await page.route('**/*.js', (route) =>
		route.fulfill({
			body: scripts.get(new URL(route.request().url()).pathname),
			contentType: 'text/javascript'
		})
	);
	await page.route('**/blank', (route) => route.fulfill({ body: '', contentType: 'text/html' }));

	const show = (name: string, { time, longest, series }: Awaited<ReturnType<typeof load>>) => {
		print(`${name}: ${series} series`, `${time.toFixed(0)} ms`);
		print('  longest task', longest ? `${longest.toFixed(0)} ms` : 'under 50 ms');
	};
	console.log('  processor four times slower');
	await page.goto('/blank');
	show('first synchronisation', await load(page, true));
	await page.reload();
	show('start from the device', await load(page, false));

	const times = await page.evaluate(async (searches) => {
		const { seriesIndex }: Index = await import('/index.js' as string);
		return searches.map(([query, criteria]) => {
			const times = Array.from({ length: 15 }, () => {
				const begin = performance.now();
				seriesIndex.find(query, criteria);
				return performance.now() - begin;
			});
			return { first: times[0]!, usual: times.sort((a, b) => a - b)[7]! };
		});
	}, SEARCHES);
	SEARCHES.forEach(([query, criteria], n) => {
		const name = `"${query}" ${JSON.stringify(criteria)}`.slice(0, 56);
		const { first, usual } = times[n]!;
		print(name, `${usual.toFixed(1)} ms (first ${first.toFixed(1)} ms)`);
	});
	const typical = median(times.map(({ usual }) => usual));
	print('a search, median', `${typical.toFixed(1)} ms`);
}
