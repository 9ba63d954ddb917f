import { expect, test } from 'vitest';
import { withoutVolume } from './volumes-by-serie.ts';

const serie = (pathName: string, ...numbers: number[]) => ({
	pathName,
	volumes: numbers.map((number) => ({ number }))
});

test('removes a series with its last volume', () => {
	const list = [serie('luna-storta', 1, 2), serie('nonna-dinamite', 1)];
	const without = (pathName: string) =>
		withoutVolume(list, (entry) => entry.pathName === pathName, 1);
	expect(without('luna-storta')).toEqual([serie('luna-storta', 2), serie('nonna-dinamite', 1)]);
	expect(without('nonna-dinamite')).toEqual([serie('luna-storta', 1, 2)]);
});
