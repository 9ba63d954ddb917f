/** Lets only one device per user load chapters: the one that sends the session's token. */
export interface ReaderSession {
	userId: string;
	token: string;
	lastRequest: number;
	resets: number[];
}

/** Pages of a volume that a subscriber has read, as keys such as "ch12#0". */
export interface Reading {
	userId: string;
	volumeId: string;
	/** Such as "2026-05". */
	month: string;
	monthly: string[];
	life: string[];
}

export class ReadingRecords {
	readerSessions: ReaderSession[] = [];
	readings: Reading[] = [];
}
