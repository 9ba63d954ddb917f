import type { CalendarListName, EntryGroup } from './day-maps.ts';

/** Height of a row in rem. */
export const ROW_REM = 6.5;
const GAP_REM = 1.5;

/**
 * Estimates the height of a day in rem before it is rendered. `isOpen` tells which groups are expanded.
 */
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
