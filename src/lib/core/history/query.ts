/** Reads a parameter of the current URL, in which pages keep their filters and sort order. */

export function getQueryParam(name: string): string | undefined {
	return new URLSearchParams(location.search).get(name) ?? undefined;
}

export function getQueryParamList(name: string): string[] {
	return getQueryParam(name)?.split('|') ?? [];
}

/** Writes parameters to the URL without navigating. Empty values and default values are removed. */
export function syncQueryParams(
	values: Record<string, unknown>,
	defaults: Record<string, unknown> = {}
): void {
	const url = new URL(location.href);
	for (const [name, value] of Object.entries(values)) {
		const empty = !value || (Array.isArray(value) && value.length === 0);
		if (empty || value === defaults[name]) url.searchParams.delete(name);
		else url.searchParams.set(name, toText(value));
	}
	replaceQuery(url.search);
}

/** Replaces the URL's query string without navigating. */
export function replaceQuery(query: string): void {
	// SvelteKit patches `history.replaceState` and treats a call as a navigation.
	History.prototype.replaceState.call(history, history.state, '', location.pathname + query);
}

function toText(value: unknown): string {
	if (Array.isArray(value)) return value.join('|');
	return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
