import type { CalendarListName, EntryGroup } from './day-maps.ts';

/** A row is as high as its cover. */
export const ROW_REM = 6.5;
const GAP_REM = 1.5;

/** What a day takes up before it is drawn, in rem; `isOpen` tells which publishers show their rows. */
export function dayHeight(
	groups: readonly EntryGroup[],
	list: CalendarListName,
	columns: number,
	isOpen: (name: string) => boolean
): number {
	const heights = groups.map(({ name, entries }) => {
		const rows = Math.ceil(entries.length / columns) * (ROW_REM + GAP_REM) - GAP_REM;
		if (list === 'extra') return 2 + rows;
		if (!name) return rows;
		return isOpen(name) ? 4 + rows : 3;
	});
	return heights.reduce((sum, height) => sum + GAP_REM + height, -GAP_REM);
}
