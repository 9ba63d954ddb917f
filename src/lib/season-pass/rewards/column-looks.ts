export const COLUMN_LOOKS = {
	free: {
		title: 'Gratis',
		shape: 'left',
		ground: 'linear-gradient(242.29deg, #19173A -5.52%, #3C51A5 48.14%, #19173A 101.8%)'
	},
	premium: {
		title: 'Abbonato',
		shape: 'right',
		ground: 'linear-gradient(241.6deg, #481B57 -7.52%, #8E3B73 47.15%, #5C1443 101.83%)'
	}
} as const;
