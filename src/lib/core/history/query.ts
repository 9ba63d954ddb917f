/** The query of the page's address, where filters and sorts are kept. */

export function getQueryParam(name: string): string | undefined {
	return new URLSearchParams(location.search).get(name) ?? undefined;
}

export function getQueryParamList(name: string): string[] {
	return getQueryParam(name)?.split('|') ?? [];
}

/**
 * Writes values into the address without navigating; empty ones, and those equal to their default,
 * leave it.
 */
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

/** Gives the page's address another query, without navigating. */
export function replaceQuery(query: string): void {
	// The router's own replace would count as a navigation, and only takes effect some turns later.
	History.prototype.replaceState.call(history, history.state, '', location.pathname + query);
}

function toText(value: unknown): string {
	if (Array.isArray(value)) return value.join('|');
	return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
