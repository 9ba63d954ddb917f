export interface Title {
	it: string;
	en?: string;
	jp?: string;
}

export interface SerieSummary {
	_id?: string;
	/** URL slug that identifies the series; empty if the series was deleted. */
	pathName: string;
	title: Title;
	coverImage: string;
}

export interface UserSummary {
	_id: string;
	username: string;
	profileImage?: string;
}
