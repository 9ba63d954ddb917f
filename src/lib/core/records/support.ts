import type { Serie } from './catalogue.ts';
import type { SerieSummary } from './summaries.ts';

export type TicketKind = 'be_feedback' | 'be_bug' | 'be_missing_content' | 'be_transactions';

export interface Ticket {
	_id: string;
	kind?: TicketKind;
	status: 'open' | 'working' | 'closed';
	createdAt: string;
	/** Oldest first; contains at least the user's request. */
	messages: TicketMessage[];
}

export interface TicketMessage {
	/** "user" for messages of the ticket's author. */
	entityKind: string;
	entityId: string;
	text: string;
	files: TicketFiles;
}

/** URLs of attached pictures; empty strings for unused slots. */
export type TicketFiles = Record<'one' | 'two' | 'three', string>;

export interface CalendarEvent {
	_id?: string;
	type: 'release_volume' | 'adaptation' | 'announcement' | 'event' | 'exhibition';
	dates: { startDate: string; endDate: string }[];
	title?: string;
	description?: string;
	location?: string;
	link?: string;
	coverImage?: string;
	/** The keys of `platform` are the names of the streaming services. */
	media: { type: string; coverImage: string; platform?: Record<string, unknown> }[];
	content?: Record<string, unknown>;
	series: Serie[];
	volume: { number: number; coverImage: string }[];
	paperVolume: { number: number; coverImage: string }[];
	chapter: { number: number }[];
}

/** Series that the user follows. */
export interface Interest {
	/** `_id` of the series. */
	topic: string;
	series?: SerieSummary;
}
