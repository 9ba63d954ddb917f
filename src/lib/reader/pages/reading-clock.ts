import type { Reader } from '../reader.svelte.ts';

/** Pages displayed for a shorter time count as skipped. */
const COOL_DOWN_MS = 800;
const MAX_SECONDS = 60;

type Counters = Pick<Reader, 'currentPage' | 'shownPages' | 'pagesRead' | 'secondsReadingCounter'>;

/** Counts the pages read in a chapter and the reading time. */
export class ReadingClock {
	#reader: Counters;
	#page: number;
	#since: number;
	#quietUntil = 0;

	constructor(reader: Counters, now = performance.now()) {
		this.#reader = reader;
		this.#page = reader.currentPage;
		this.#since = now;
		reader.pagesRead = [];
	}

	countPageChange(now = performance.now()): void {
		const reader = this.#reader;
		if (reader.currentPage === this.#page) return;
		if (now < this.#quietUntil) {
			this.#quietUntil = now + COOL_DOWN_MS;
			return;
		}
		reader.secondsReadingCounter += Math.min(MAX_SECONDS, Math.floor((now - this.#since) / 1000));
		this.#since = now;
		this.#page = reader.currentPage;
		const added = reader.shownPages.filter((page) => !reader.pagesRead.includes(page));
		if (added.length === 0) return;
		reader.pagesRead = [...reader.pagesRead, ...added];
		this.#quietUntil = now + COOL_DOWN_MS;
	}
}
