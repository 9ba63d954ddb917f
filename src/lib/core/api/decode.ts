/** An answer of the service as the app reads it. Throws on what isn't JSON. */
export function decode(text: string): unknown {
	const answer: unknown = text ? (JSON.parse(text) ?? undefined) : undefined;
	return text.includes('null') ? withoutNulls(answer) : answer;
}

/** An empty field counts as missing, and an empty entry as none: so every default steps in. */
function withoutNulls(value: unknown): unknown {
	if (Array.isArray(value)) return value.filter((entry) => entry !== null).map(withoutNulls);
	if (typeof value !== 'object' || value === null) return value;
	const fields = Object.entries(value).filter(([, field]) => field !== null);
	return Object.fromEntries(fields.map(([name, field]) => [name, withoutNulls(field)]));
}
