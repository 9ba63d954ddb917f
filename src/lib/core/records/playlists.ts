import type { Serie } from './catalogue.ts';
import type { UserSummary } from './summaries.ts';

export interface Playlist {
	_id: string;
	title: string;
	description?: string;
	image?: string;
	isPublic: boolean;
	createdAt?: string;
	createdBy: PlaylistCreator;
	seriesNumber: number;
	seriesCovers: string[];
	/** Series in the playlist's order. Like `followers`, only loaded for the playlist's own page. */
	series?: Serie[];
	followers?: UserSummary[];
	isFollowed?: boolean;
}

export interface PlaylistCreator {
	_id?: string;
	entityKind: 'User' | 'Vorlan' | 'Editor';
	name: string;
	profileImage?: string;
}
