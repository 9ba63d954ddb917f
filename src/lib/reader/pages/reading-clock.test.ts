import { expect, test } from 'vitest';
import { ReadingClock } from './reading-clock.ts';

test('counts pages and time, except skipped pages', () => {
	const reader = {
		currentPage: 0,
		pagesRead: [7],
		secondsReadingCounter: 0,
		get shownPages() {
			return [this.currentPage];
		}
	};
	const clock = new ReadingClock(reader, 0);
	const turnTo = (page: number, seconds: number) => {
		reader.currentPage = page;
		clock.countPageChange(seconds * 1000);
	};
	turnTo(1, 10);
	turnTo(2, 10.5);
	turnTo(3, 11.2);
	expect(reader).toMatchObject({ pagesRead: [1], secondsReadingCounter: 10 });
	turnTo(4, 20);
	expect(reader).toMatchObject({ pagesRead: [1, 4], secondsReadingCounter: 20 });
	// A page counts for 60 seconds at most, even if the user was away for 5 minutes.
	turnTo(5, 320);
	turnTo(4, 330);
	expect(reader).toMatchObject({ pagesRead: [1, 4, 5], secondsReadingCounter: 90 });
});
