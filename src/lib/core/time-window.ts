import { currentTime } from './app-return.ts';

const inSeconds = (date: string | number = '') => Math.floor(new Date(date).getTime() / 1000);

/** Whether `now` is before, within or after a period. Start and end are inclusive. */
export function windowState(
	{ startDate, endDate }: { startDate?: string; endDate?: string },
	now = currentTime()
): 'pending' | 'active' | 'expired' {
	if (inSeconds(now) < inSeconds(startDate)) return 'pending';
	return inSeconds(now) > inSeconds(endDate) ? 'expired' : 'active';
}
