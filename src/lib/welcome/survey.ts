import type { IconName } from '#lib/kit/media/icons.ts';

/** Adds or removes an answer. Answers stay in the order in which they were selected. */
export const toggled = (list: string[], id: string) =>
	list.includes(id) ? list.filter((other) => other !== id) : [...list, id];

interface WelcomeSurveyOption {
	id: string;
	/** Last part of the translation key. */
	title: string;
	/** Name of an icon, or path of a picture. */
	icon: IconName | `/${string}`;
}

interface Question {
	answers: 'vorlanDiscoverySource' | 'vorlanExpectedUse';
	title: string;
	texts: string;
	options: WelcomeSurveyOption[];
}

const SOCIAL = '/icon/social';

export const QUESTIONS: Question[] = [
	{
		answers: 'vorlanDiscoverySource',
		title: 'subtitle_1',
		texts: 'options_1',
		options: [
			{ id: 'Friends', title: 'word_of_mouth', icon: 'menu_book' },
			{ id: 'Google', title: 'google', icon: 'calendar_today' },
			{ id: 'Events', title: 'comics_fair', icon: 'local_activity' },
			{ id: 'Instagram', title: 'instagram', icon: `${SOCIAL}/instagram.svg` },
			{ id: 'Tiktok', title: 'tiktok', icon: `${SOCIAL}/tiktok.svg` },
			{ id: 'Facebook', title: 'facebook', icon: `${SOCIAL}/facebook.svg` },
			{ id: 'Other', title: 'others', icon: 'more_horiz' }
		]
	},
	{
		answers: 'vorlanExpectedUse',
		title: 'subtitle_2',
		texts: 'options_2',
		options: [
			{ id: 'Reading', title: 'read', icon: 'menu_book' },
			{ id: 'Community', title: 'community', icon: 'question_answer' },
			{ id: 'Calendar', title: 'calendar', icon: 'calendar_today' },
			{ id: 'Paper_Library', title: 'library', icon: 'auto_stories' },
			{ id: 'New_Discovery', title: 'discover', icon: 'search' }
		]
	}
];
