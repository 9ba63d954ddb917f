const turns = new Map<string, Promise<unknown>>();

/** Does what has one name one after the other, in the order in which it was asked for. */
export function enqueue<T>(name: string, work: () => Promise<T>): Promise<T> {
	const turn = (turns.get(name) ?? Promise.resolve()).then(work);
	const ended = turn.catch(() => {});
	turns.set(name, ended);
	void ended.then(() => turns.get(name) === ended && turns.delete(name));
	return turn;
}
