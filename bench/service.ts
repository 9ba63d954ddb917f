import { median } from './measuring.ts';
import type { Bench } from './run.ts';

export async function measure({ serviceUrl, print }: Bench): Promise<void> {
	const times: number[] = [];
	for (let call = 0; call < 200; call++) {
		const begin = performance.now();
		const response = await fetch(`${serviceUrl}/main/v1/series/search?title=a&limit=24`);
		await response.text();
		times.push(performance.now() - begin);
	}
	print('list request, median of 200', `${median(times).toFixed(1)} ms`);
}
