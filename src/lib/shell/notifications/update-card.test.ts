import { expect, test } from 'vitest';
import { nextUpdateCard } from './update-card.ts';

const now = new Date('2026-06-10T12:00:00Z');
const begun = { seenDate: now.toISOString(), lastVersionSeen: '02.01.00', opened: false };
const over = { seenDate: '', lastVersionSeen: '02.00.05', opened: true };
const shownSince = (seenDate: string) => ({ ...over, seenDate });

test.each([
	['no card on the first start', undefined, '02.00.05', over],
	['the card is shown for seven days', shownSince('2026-06-03T12:00:00Z'), '02.01.00', 'unchanged'],
	[
		'the card is hidden after seven days',
		shownSince('2026-06-03T11:59:59Z'),
		'02.01.00',
		{ ...over, lastVersionSeen: '02.01.00' }
	],
	['a new minor version shows the card', over, '02.01.00', begun],
	['a patch version doesn’t show the card', over, '02.00.09', 'unchanged']
])('%s', (_, record, version, expected) => {
	const next = nextUpdateCard(record, version, now);
	if (expected === 'unchanged') expect(next).toBe(record);
	else expect(next).toEqual(expected);
});
