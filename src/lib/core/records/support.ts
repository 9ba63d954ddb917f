import type { Serie } from './catalogue.ts';
import type { SerieSummary } from './summaries.ts';

export type TicketKind = 'be_feedback' | 'be_bug' | 'be_missing_content' | 'be_transactions';

export interface Ticket {
	_id: string;
	kind: TicketKind;
	status: 'open' | 'working' | 'closed';
	createdAt: string;
	/** Oldest first, never empty. */
	messages: TicketMessage[];
}

export interface TicketMessage {
	/** "user" for its owner's messages. */
	entityKind: string;
	entityId: string;
	text: string;
	files: TicketFiles;
}

/** Addresses of pictures; an empty text for none. */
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
	/** The keys of `platform` name those that carry it. */
	media: { type: string; coverImage: string; platform?: Record<string, unknown> }[];
	content?: Record<string, unknown>;
	series: Serie[];
	volume: { number: number; coverImage: string }[];
	paperVolume: { number: number; coverImage: string }[];
	chapter: { number: number }[];
}

/** A series that the user follows. */
export interface Interest {
	/** Its `_id`. */
	topic: string;
	series?: SerieSummary;
}
