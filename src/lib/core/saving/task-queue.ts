const turns = new Map<string, Promise<unknown>>();

/**
 * Runs tasks with the same name one after the other. A failed task doesn't block the next one. A task that
 * awaits another one of the same name never ends, so each module needs names of its own.
 */
export function enqueue<T>(name: string, work: () => Promise<T>): Promise<T> {
	const turn = (turns.get(name) ?? Promise.resolve()).then(work);
	const ended = turn.catch(() => {});
	turns.set(name, ended);
	void ended.then(() => turns.get(name) === ended && turns.delete(name));
	return turn;
}
