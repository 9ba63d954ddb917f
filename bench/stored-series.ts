import { signIn } from './measuring.ts';
import type { Bench } from './run.ts';

const SERIES = 50;
const CHAPTERS = 10;
const SLOWER = 4;

interface Stored {
	pathName: string;
	coverImage: string;
}

/** Measures how fast the list of downloaded series opens, on a slowed-down processor. */
export async function measure({ openPage, print, serviceUrl }: Bench): Promise<void> {
	const page = await openPage({ slower: SLOWER });
	await signIn(page, serviceUrl);
	const ask = async <T>(path: string) =>
		(await (await fetch(`${serviceUrl}/main/v1/series/${path}`)).json()) as T;
	const found = await ask<{ page: Stored[] }>(`search?title=a&limit=${SERIES}`);
	const series = await Promise.all(found.page.map(({ pathName }) => ask<Stored>(pathName)));
	await page.evaluate(store, { series, chapters: CHAPTERS });

	console.log(`  processor ${SLOWER} times slower`);
	for (const [moment, wait] of [
		['as the app starts', 0],
		['later', 6000]
	] as const) {
		await page.goto('/menu');
		await page.getByRole('navigation').waitFor();
		await page.waitForTimeout(wait);
		const time = await page.evaluate(async () => {
			const link = document.createElement('a');
			link.href = '/library/download';
			document.querySelector('main')!.append(link);
			const start = performance.now();
			link.click();
			while (!document.querySelector('main a[href^="/library/download/"]')) {
				await new Promise(requestAnimationFrame);
			}
			return performance.now() - start;
		});
		print(`${series.length * CHAPTERS} chapters, ${moment}`, `${time.toFixed(0)} ms`);
	}
}

/** Stores chapters with two small pages in the same format as the app's downloads. */
async function store({ series, chapters }: { series: Stored[]; chapters: number }) {
	const database = await new Promise<IDBDatabase>((resolve) => {
		const request = indexedDB.open('files');
		request.onsuccess = () => resolve(request.result);
	});
	const covers = await Promise.all(
		series.map(async ({ coverImage }) => (await fetch(coverImage)).blob())
	);
	const transaction = database.transaction(['names', 'contents'], 'readwrite');
	const [names, contents] = ['names', 'contents'].map((name) => transaction.objectStore(name));
	const put = (path: string, data?: Blob | string) => {
		const [, folder, name] = /^(.*)\/(.*)$/.exec(`LIBRARY/download/${path}`)!;
		const size = data instanceof Blob ? data.size : (data?.length ?? 0);
		const type = data === undefined ? 'directory' : 'file';
		names!.put({ type, size, ctime: 0, mtime: 0 }, [folder!, name!]);
		if (data !== undefined) contents!.put(data, `${folder}/${name}`);
	};
	series.forEach((serie, index) => {
		const { pathName } = serie;
		const numbers = Array.from({ length: chapters }, (_, at) => at + 1);
		const volume = {
			number: 1,
			chapters: numbers.map((number) => ({ number, pages: 2, size: 8 }))
		};
		const usage = { chapters, size: chapters * 8 };
		for (const folder of ['', '/images', '/1']) put(pathName + folder);
		put(`${pathName}/images/coverImage.webp`, covers[index]);
		const record = { ...serie, downloadedVolumes: [volume], usage };
		put(`${pathName}/serieData.json`, JSON.stringify(record));
		for (const number of numbers) {
			const folder = `${pathName}/1/${number}`;
			put(folder);
			put(`${folder}/chapterData.json`, JSON.stringify({ number, pagesLink: ['1', '2'] }));
			for (const file of [1, 2]) put(`${folder}/${file}`, 'page');
		}
	});
	await new Promise((resolve) => (transaction.oncomplete = resolve));
	database.close();
}
