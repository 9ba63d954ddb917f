import { inTurn as oneByOne } from '#lib/core/saving/turns.ts';

/** The order of what happens in a folder: nothing is stored there while it is removed. */
export const inTurn = <T>(folder: string, work: () => Promise<T>): Promise<T> =>
	oneByOne(folder, () => alone(folder, work));

/** Other windows of a browser have the same files. Without encryption it has no locks for them. */
const alone = <T>(name: string, work: () => Promise<T>): Promise<T> =>
	isSecureContext ? navigator.locks.request(name, work) : work();
