const turns = new Map<string, Promise<unknown>>();

/**
 * Runs tasks with the same name one after the other; a task with several names waits for all of them. A
 * failed task doesn't block the next one. A task that awaits another one of the same name never ends, so
 * each module needs names of its own.
 */
export function enqueue<T>(name: string | string[], work: () => Promise<T>): Promise<T> {
	const names = [name].flat();
	const turn = Promise.all(names.map((name) => turns.get(name))).then(work);
	const ended = turn.catch(() => {});
	for (const name of names) {
		turns.set(name, ended);
		void ended.then(() => turns.get(name) === ended && turns.delete(name));
	}
	return turn;
}
