import type { SerieSummary, Title, UserSummary } from './summaries.ts';

export type Reaction = 'like' | 'love' | 'hate' | 'sad' | 'funny' | 'neutral';
export type ReactionCounts = Partial<Record<Reaction, number>> & { total: number };

/** Author of a post, comment or review. The name is missing if the account was deleted. */
export interface Writer extends Partial<UserSummary> {
	role?: string;
}

/** Anything that users can react to: reviews, comments, posts and replies. */
export interface Reactable {
	_id: string;
	reactions?: ReactionCounts;
	/** Reaction of the signed-in user. */
	userReaction?: Reaction;
}

/** Maximum length of titles that the service accepts for posts, reviews and playlists. */
export const MAX_TITLE = 300;

interface Contribution extends Reactable {
	createdAt: string;
	reactions: ReactionCounts;
}

export interface Review extends Contribution {
	user?: Writer;
	series: SerieSummary;
	title?: string;
	/** HTML. Undefined for a vote without a review text. */
	text?: string;
	/** 1 to 10, or 0 without a vote. */
	vote: number;
	private?: boolean;
}

/** Comment on a series or in an old discussion. */
export interface Comment extends Contribution {
	text: string;
	user: Writer;
	/** Mood chosen by the author. */
	emoji?: Reaction;
	/** `pathName` of the series or ID of the discussion. */
	entityId?: string;
	/** ID of the comment to which this one replies. */
	parent?: string;
	series?: SerieSummary;
}

/** Comment with its series, for lists of comments on several series. */
export interface SerieComment extends Comment {
	series: SerieSummary;
}

/** Post on a board, comment on a volume, or reply to either. */
export interface Thread extends Contribution {
	discussionId?: string;
	/** True for posts on the general board. */
	general?: boolean;
	/** Path name of the series whose board contains the post. */
	seriesPathName?: string;
	title?: string;
	/** HTML */
	text?: string;
	/** Undefined if the account was deleted. */
	user?: Writer;
	lastEditDate?: string;
	/** Videos come before images. */
	attachments?: ThreadAttachment[];
	tags?: ThreadTag[];
	totalSubthreads: number;
	/** Hidden by a moderator: neither the text nor the replies may be displayed. */
	hide?: boolean;
	/** ID of the thread to which this reply belongs. */
	thread?: string;
	/** The quoted reply, if this is a reply to another reply. */
	respondsTo?: QuotedMessage;
}

export interface QuotedMessage {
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

/** Request body for creating or editing a post or reply. */
export interface ThreadContent {
	title?: string;
	text: string;
	/** Tag IDs. */
	tags?: string[];
	/** Usernames of mentioned users. */
	mentions?: string[];
	attachments?: ThreadAttachment[];
}

/** Container of threads: the comments on a volume, the board of a series, or the general board. */
export interface Discussion {
	_id: string;
	/** `pathName` of the series, "#" and a name. */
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
