import { expect, test } from 'vitest';
import { chooseAdaptations, type AdaptationChoice } from './choose-adaptations.ts';

const ADAPTATIONS = [
	{ type: 'serieTv', title: 'Èra di marzo' },
	{ type: 'film', title: 'Zuppa' },
	{ type: 'anime', title: 'La ZUPPA di notte' }
] as const;

test.each<[Partial<AdaptationChoice>, number[]]>([
	[{}, [0, 2, 1]],
	[{ direction: 'desc' }, [1, 2, 0]],
	[{ text: 'zuPPa' }, [2, 1]],
	[{ types: ['serieTv', 'film'] }, [0, 1]],
	[{ types: ['serieTv'], text: 'zuppa' }, []]
])('filters and sorts adaptations by %o', (choice, places) => {
	const chosen = chooseAdaptations(ADAPTATIONS, {
		text: '',
		types: [],
		direction: 'asc',
		...choice
	});
	expect(chosen).toEqual(places.map((place) => ADAPTATIONS[place]));
});
