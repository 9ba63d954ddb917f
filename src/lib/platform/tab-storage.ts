/** Fallback for a blocked or full `sessionStorage`; lost on reload. */
const fallback = new Map<string, string>();

export const tabStorage = {
	get<T>(key: string): T | undefined {
		try {
			return JSON.parse(fallback.get(key) ?? sessionStorage.getItem(key) ?? 'null') ?? undefined;
		} catch {
			return undefined;
		}
	},

	set(key: string, value: unknown): void {
		const text = JSON.stringify(value);
		fallback.delete(key);
		try {
			sessionStorage.setItem(key, text);
		} catch {
			fallback.set(key, text);
		}
	},

	remove(key: string): void {
		fallback.delete(key);
		try {
			sessionStorage.removeItem(key);
		} catch {
			// Blocked storage contains no value to remove.
		}
	}
};
