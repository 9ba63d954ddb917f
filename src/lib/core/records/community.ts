import type { SerieSummary, Title, UserSummary } from './summaries.ts';

export type Reaction = 'like' | 'love' | 'hate' | 'sad' | 'funny' | 'neutral';
export type ReactionCounts = Partial<Record<Reaction, number>> & { total: number };

/** Whoever wrote something; without a name once the account is gone. */
export interface Writer extends Partial<UserSummary> {
	role?: string;
}

/** A review, a comment, a post or an answer. */
export interface Reactable {
	_id: string;
	reactions?: ReactionCounts;
	/** The signed-in user's own. */
	userReaction?: Reaction;
}

interface Contribution extends Reactable {
	createdAt: string;
	reactions: ReactionCounts;
}

export interface Review extends Contribution {
	user?: Writer;
	series: SerieSummary;
	title?: string;
	/** HTML; a review without text is a bare vote. */
	text?: string;
	/** 1 to 10; 0 is none. */
	vote: number;
	private?: boolean;
}

/** A comment on a series or in a discussion. */
export interface Comment extends Contribution {
	text: string;
	user: Writer;
	/** The writer's mood. */
	emoji?: Reaction;
	/** The series' `pathName`, or the discussion's id. */
	entityId?: string;
	/** The comment that this one answers. */
	parent?: string;
	series?: SerieSummary;
}

/** A comment on a series, for screens that name it. */
export interface SerieComment extends Comment {
	series: SerieSummary;
}

/** A post of a board, a comment on a volume, or an answer to one of these. */
export interface Thread extends Contribution {
	discussionId?: string;
	/** It stands on the general board. */
	general?: boolean;
	/** The series whose board holds it. */
	seriesPathName?: string;
	title?: string;
	/** HTML. */
	text?: string;
	/** Nobody when the account is gone. */
	user?: Writer;
	lastEditDate?: string;
	/** Videos first. */
	attachments?: ThreadAttachment[];
	tags?: ThreadTag[];
	totalSubthreads: number;
	/** Show neither its text nor its answers. */
	hide?: boolean;
	/** Of an answer: the thread it belongs to. */
	thread?: string;
	/** Of an answer to another answer. */
	respondsTo?: QuotedAnswer;
}

export interface QuotedAnswer {
	_id: string;
	userId?: string;
	username?: string;
	profileImage?: string;
	body?: string;
}

export type ThreadAttachment = { image: string; video?: never } | { video: string; image?: never };

export interface ThreadTag {
	_id: string;
	name: string;
	color: string;
}

/** What a post or an answer is made of when it is sent. */
export interface ThreadContent {
	title?: string;
	text: string;
	/** Ids. */
	tags?: string[];
	/** User names. */
	mentions?: string[];
	attachments?: ThreadAttachment[];
}

/** The comments on a volume, the board of a series, or the general board. */
export interface Discussion {
	_id: string;
	/** The series' `pathName`, "#" and a name. */
	title: string;
	group?: { title: string };
	series?: SerieSummary;
	coverImage?: string;
	volume?: DiscussedVolume;
	members: unknown[];
	comments: number;
	updatedAt: string;
	official?: boolean;
}

export interface DiscussedVolume {
	number?: number;
	coverImage?: string;
	title?: Title;
	discussion?: string | { _id: string };
}

export interface Character {
	_id: string;
	name: string;
	profileImage?: string;
	series?: { pathName: string; title: Title }[];
	userReaction?: Reaction;
}
