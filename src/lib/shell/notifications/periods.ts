import dayjs from 'dayjs';
import { currentTime } from '#lib/core/app-return.ts';
import type { Notification } from '#lib/core/records.ts';

export type Period = 'today' | 'this_week' | 'this_month' | 'this_year' | 'last_years';

/** Groups notifications by age. Periods without notifications are omitted. */
export function groupByPeriod(
	notifications: Notification[],
	now: dayjs.ConfigType = currentTime()
): { period: Period; notifications: Notification[] }[] {
	const today = dayjs(now).startOf('day');
	// Start of each period. "today" has no upper limit, because the device's clock may be slow.
	const starts: [Period, dayjs.Dayjs | undefined][] = [
		['today', today],
		['this_week', today.subtract(7, 'day')],
		['this_month', today.subtract(1, 'month')],
		['this_year', today.subtract(1, 'year')],
		['last_years', undefined]
	];
	const periodOf = ({ createdAt }: Notification) =>
		starts.find(([, start]) => !start || !dayjs(createdAt).isBefore(start))![0];
	return starts
		.map(([period]) => ({
			period,
			notifications: notifications.filter((one) => periodOf(one) === period)
		}))
		.filter((group) => group.notifications.length > 0);
}
