const inSeconds = (date: string | number = '') => Math.floor(new Date(date).getTime() / 1000);

/** Where `now` lies in a window of time, whose first and last second belong to it. */
export function windowState(
	{ startDate, endDate }: { startDate?: string; endDate?: string },
	now = Date.now()
): 'pending' | 'active' | 'expired' {
	if (inSeconds(now) < inSeconds(startDate)) return 'pending';
	return inSeconds(now) > inSeconds(endDate) ? 'expired' : 'active';
}
