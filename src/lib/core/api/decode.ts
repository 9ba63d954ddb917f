/** Lists the fields that were null in the response, so that their cached values are removed. */
export const EMPTIED = Symbol('emptied');

const STYLES = /(?:[cC]olor|Bg|Gradient)":/;

/** Colour fields end up in style attributes. Any other CSS in them could cover the screen. */
function onlyStyles(name: string, value: unknown): unknown {
	// `introBg` is the URL of an image.
	if (typeof value !== 'string' || name === 'introBg') return value;
	if (!/([cC]olor|Bg|Gradient)$/.test(name)) return value;
	const property = /color$/i.test(name) ? 'color' : 'background';
	return CSS.supports(property, value) ? value : undefined;
}

/** Reading positions may have been saved with text instead of numbers: `"volume":"2"`. */
const NUMBERS_AS_TEXT = /"(volume|chapter)":"([1-9]\d*)"/g;

/** Parses a JSON response: removes nulls and unsafe colours. Throws if it isn't JSON. */
export function decode(text: string): unknown {
	const check = STYLES.test(text) ? onlyStyles : undefined;
	const json = text.replace(NUMBERS_AS_TEXT, '"$1":$2');
	const answer: unknown = json ? (JSON.parse(json, check) ?? undefined) : undefined;
	return text.includes('null') ? withoutNulls(answer) : answer;
}

/**
 * Removes null fields and null list entries, so that default values apply. Objects without nulls aren't
 * copied, because responses can be large.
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
