import { expect, test } from 'vitest';
import { addEntry, nextEntry, withoutSent, type QueuedProgress } from './queue-rules.ts';

const read = (pathName: string, hour: number, username = 'ada') =>
	({ pathName, username, date: `2025-01-01T${hour}:00:00.000Z`, progress: {} }) as QueuedProgress;

test('what was read waits once for each series, and is sent in the order of reading', () => {
	const first = read('a', 10);
	let queue = [first, read('b', 11), read('c', 9, 'bruno')].reduce(addEntry, []);
	expect(nextEntry(queue, 'ada', [])).toBe(first);

	// The reader goes on while the first entry is under way.
	queue = addEntry(queue, read('a', 12));
	queue = withoutSent(queue, first);
	expect(queue.map(({ pathName }) => pathName)).toEqual(['b', 'c', 'a']);

	const tried = [first, queue[0]!];
	expect(nextEntry(queue, 'ada', tried)).toEqual(read('a', 12));
	expect(nextEntry(queue, 'ada', [...tried, read('a', 12)])).toBeUndefined();
});
