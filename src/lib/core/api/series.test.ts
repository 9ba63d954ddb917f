/*
 * Checks how `getSerieVolumes` repairs an incomplete reply from a stubbed `fetch`.
 */
import { expect, test, vi } from 'vitest';
import { getSerieVolumes } from './series.ts';

test('fills in missing fields of volumes and removes duplicates', async () => {
	const twice = [{ number: 1 }, { number: 1 }];
	// The two Deluxe records merge by name: volumes 1, 1 and 2 become 1 and 2.
	const editions = [
		{ name: 'Regular' },
		{ name: 'Deluxe', volumes: twice },
		{ name: 'Deluxe', volumes: [{ number: 2 }] }
	];
	// Number 0 is a valid key; `{}` has none and is dropped.
	vi.stubGlobal('fetch', async () =>
		Response.json({ volumes: [{ number: 0 }, {}, ...twice], editions })
	);
	expect((await getSerieVolumes('luna')).data).toEqual({
		volumes: [
			{ number: 0, chapters: [] },
			{ number: 1, chapters: [] }
		],
		editions: [
			{ name: 'Regular', volumes: [] },
			{ name: 'Deluxe', volumes: [{ number: 1 }, { number: 2 }] }
		]
	});
});
