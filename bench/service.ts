import type { Bench } from './run.ts';

export async function measure({ serviceUrl, print }: Bench): Promise<void> {
	const times: number[] = [];
	for (let call = 0; call < 200; call++) {
		const begin = performance.now();
		const answer = await fetch(`${serviceUrl}/main/v1/series/search?title=a&limit=24`);
		await answer.text();
		times.push(performance.now() - begin);
	}
	times.sort((a, b) => a - b);
	print('list call, median of 200', `${times[100]!.toFixed(1)} ms`);
}
