/**
 * Types `convert`, which asynchronously turns a font buffer into the chosen format.
 */
declare module 'fontverter' {
	export function convert(font: Buffer, to: 'sfnt' | 'woff' | 'woff2'): Promise<Buffer>;
}
