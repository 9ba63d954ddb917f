/**
 * What a browser's tab remembers over a load of the page. Where the browser keeps its storage from the
 * app, or has no room left, that lasts as long as the page.
 */
const unkept = new Map<string, string>();

export const tabStorage = {
	get<T>(key: string): T | undefined {
		try {
			return JSON.parse(unkept.get(key) ?? sessionStorage.getItem(key) ?? 'null') ?? undefined;
		} catch {
			return undefined;
		}
	},

	set(key: string, value: unknown): void {
		const text = JSON.stringify(value);
		unkept.delete(key);
		try {
			sessionStorage.setItem(key, text);
		} catch {
			unkept.set(key, text);
		}
	},

	remove(key: string): void {
		unkept.delete(key);
		try {
			sessionStorage.removeItem(key);
		} catch {
			// There is none.
		}
	}
};
