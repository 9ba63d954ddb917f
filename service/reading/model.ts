/** One per user: only the device that holds the token may ask for chapters. */
export interface ReaderSession {
	userId: string;
	token: string;
	lastRequest: number;
	resets: number[];
}

/** Pages of a volume read through the subscription, as keys such as "ch12#0". */
export interface Reading {
	userId: string;
	volumeId: string;
	/** "2026-05" */
	month: string;
	monthly: string[];
	life: string[];
}

export class ReadingRecords {
	readerSessions: ReaderSession[] = [];
	/** Which pages each user has read through the subscription. */
	readings: Reading[] = [];
}
