const turns = new Map<string, Promise<unknown>>();

/** The order of what happens in a folder: nothing is stored there while it is removed. */
export function inTurn<T>(folder: string, work: () => Promise<T>): Promise<T> {
	const turn = (turns.get(folder) ?? Promise.resolve()).then(() => alone(folder, work));
	const ended = turn.catch(() => {});
	turns.set(folder, ended);
	void ended.then(() => turns.get(folder) === ended && turns.delete(folder));
	return turn;
}

/** Other windows of a browser have the same files. Without encryption it has no locks for them. */
const alone = <T>(name: string, work: () => Promise<T>): Promise<T> =>
	isSecureContext ? navigator.locks.request(name, work) : work();
