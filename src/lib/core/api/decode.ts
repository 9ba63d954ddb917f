/** Names the fields of a record that came empty: whoever knows an older value forgets that. */
export const EMPTIED = Symbol('emptied');

const STYLES = /(?:[cC]olor|Bg|Gradient)":/;

/** What else stands in a colour's place would be read as further styles, and could cover the screen. */
function onlyStyles(name: string, value: unknown): unknown {
	if (typeof value !== 'string' || !/([cC]olor|Bg|Gradient)$/.test(name)) return value;
	const property = /color$/i.test(name) ? 'color' : 'background';
	return CSS.supports(property, value) ? value : undefined;
}

/** An answer of the service as the app reads it. Throws on what isn't JSON. */
export function decode(text: string): unknown {
	const check = STYLES.test(text) ? onlyStyles : undefined;
	const answer: unknown = text ? (JSON.parse(text, check) ?? undefined) : undefined;
	return text.includes('null') ? withoutNulls(answer) : answer;
}

/**
 * An empty field counts as missing, and an empty entry as none: so every default steps in. Only what
 * holds one is made anew, since answers may be long.
 */
function withoutNulls(value: unknown): unknown {
	if (typeof value !== 'object' || value === null) return value;
	const fields = value as Record<string, unknown>;
	let isWhole = true;
	for (const name in fields) {
		const field = fields[name];
		if (field === null) isWhole = false;
		else if (typeof field === 'object') fields[name] = withoutNulls(field);
	}
	if (isWhole) return value;
	if (Array.isArray(value)) return value.filter((entry) => entry !== null);
	const isEmpty = (name: string) => fields[name] === null;
	const names = Object.keys(fields);
	const full = names.filter((name) => !isEmpty(name)).map((name) => [name, fields[name]]);
	return { ...Object.fromEntries(full), [EMPTIED]: names.filter(isEmpty) };
}
