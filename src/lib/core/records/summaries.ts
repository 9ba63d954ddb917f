/** What records say of the things that they only name. */

export interface Title {
	it: string;
	en?: string;
	jp?: string;
}

export interface SerieSummary {
	_id?: string;
	/** The slug, by which the app knows a series; empty once it is gone. */
	pathName: string;
	title: Title;
	coverImage: string;
}

/** What screens show of any user. */
export interface UserSummary {
	_id: string;
	username: string;
	profileImage?: string;
}
