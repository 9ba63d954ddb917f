export interface Review {
	_id: string;
	userId: string;
	pathName: string;
	title: string;
	text: string;
	vote: number;
	private: boolean;
	createdAt: string;
}

export interface ThreadTag {
	_id: string;
	name: string;
	color: string;
}

export interface Thread {
	_id: string;
	/** ID of the discussion, or path name of the series, that the thread belongs to. */
	entityId: string;
	userId: string;
	title: string;
	text: string;
	createdAt: string;
	lastEditDate?: string;
	attachments: { image?: string; video?: string }[];
	tags: string[];
	mentions: unknown[];
	emoji?: string;
	hide: boolean;
	/** Only set for replies: ID of the post. `respondsTo` is the ID of another reply. */
	thread?: string;
	respondsTo?: string;
}

export interface Discussion {
	_id: string;
	title: string;
	official: boolean;
	/** Whether the discussion is the board of a series. */
	seriesDiscussion: boolean;
	pathName?: string;
	volume?: number;
	coverImage?: string;
	/** IDs of the users who have written in the discussion. */
	members: string[];
	updatedAt: string;
}

/** Reaction of a user to a review, post, reply or character. */
export interface Reaction {
	userId: string;
	entityId: string;
	value: string;
}

export interface Advice {
	userId: string;
	pathName: string;
	seriesAdvised: string[];
}

export interface Playlist {
	_id: string;
	title: string;
	description: string;
	image: string;
	isPublic: boolean;
	createdAt: string;
	createdBy: { entityKind: 'User' | 'Vorlan' | 'Editor'; entityId: string };
	/** Path names in the playlist's order. */
	series: string[];
	/** User IDs. */
	followers: string[];
}

export interface Interest {
	userId: string;
	/** ID of the series that the user follows. */
	topic: string;
}

export interface Notification {
	_id: string;
	userId: string;
	kind: string;
	read: boolean;
	title: string;
	text: string;
	createdAt: string;
	data: Record<string, unknown>;
}

export interface Activity {
	_id: string;
	userId: string;
	action: string;
	createdAt: string;
	/** `series` contains path names, `user` an ID; responses contain the records instead. */
	content: { series?: string[]; user?: string; description?: string; [other: string]: unknown };
}

export interface CalendarEvent {
	_id: string;
	type: 'release_volume' | 'adaptation' | 'announcement' | 'event' | 'exhibition';
	dates: { startDate: string; endDate: string }[];
	title: string;
	description: string;
	location: string;
	link: string;
	coverImage: string;
	/** `platform` lists where the adaptation is shown: {"tv": true, "streaming": true}. */
	media: { type: string; coverImage: string; platform: Record<string, boolean> }[];
	content: unknown;
	series: unknown[];
	volume: unknown[];
	paperVolume: unknown[];
	chapter: unknown[];
}

export interface Upload {
	key: string;
	type: string;
	data: Buffer;
}

export interface Report {
	userId: string;
	entityId: string;
	message: string;
	createdAt: string;
}

export interface PushToken {
	userId: string;
	token: string;
	isActive: boolean;
}

export const reactionNames: readonly string[] = ['like', 'love', 'hate', 'sad', 'funny', 'neutral'];

/** ID of the discussion with the posts of the general board. */
export const generalBoardId = 'general-board';

export class SocialRecords {
	reviews: Review[] = [];
	threads: Thread[] = [];
	threadTags: ThreadTag[] = [];
	discussions: Discussion[] = [];
	reactions: Reaction[] = [];
	reports: Report[] = [];
	advices: Advice[] = [];
	playlists: Playlist[] = [];
	interests: Interest[] = [];
	notifications: Notification[] = [];
	pushTokens: PushToken[] = [];
	activities: Activity[] = [];
	calendar: CalendarEvent[] = [];
	uploads: Upload[] = [];
}
