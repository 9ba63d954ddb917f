const MINUTE = 60_000;

/**
 * Returns whole days, hours and minutes until `target`, or undefined if `target` has passed or is
 * invalid.
 */
export function timeLeft(target: string | Date, now: number) {
	const left = new Date(target).getTime() - now;
	if (!(left >= 0)) return undefined;
	const minutes = Math.floor(left / MINUTE);
	return {
		days: Math.floor(minutes / 1440),
		hours: Math.floor(minutes / 60) % 24,
		minutes: minutes % 60
	};
}

export type TimeLeft = NonNullable<ReturnType<typeof timeLeft>>;

/** For example "2g : 5h : 07m". */
export function timeLeftText({ days, hours, minutes }: TimeLeft): string {
	return `${days > 0 ? `${days}g : ` : ''}${hours}h : ${String(minutes).padStart(2, '0')}m`;
}
