/**
 * Writes the icon font, which contains the icons listed in `src/lib/kit/media/icons.ts`.
 * `npm run icons -- rocket_launch` adds an icon to the list and the font. `--check` writes nothing, but
 * fails if the font doesn't match the list or if the list contains unused icons.
 */
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { convert } from 'fontverter';
import * as hb from 'harfbuzzjs';
import subsetFont from 'subset-font';
import { ICON_GLYPHS } from '../src/lib/kit/media/icons.ts';

const SOURCE = 'node_modules/material-symbols/material-symbols-rounded.woff2';
const FONT = 'src/lib/kit/media/icons.woff2';
const LIST = 'src/lib/kit/media/icons.ts';

const source = readFileSync(SOURCE);
const face = new hb.Face(new hb.Blob(await convert(source, 'sfnt')), 0);
const font = new hb.Font(face);
const codes = new Map<number, number>();
for (const code of face.collectUnicodes()) {
	const glyph = font.nominalGlyph(code);
	if (glyph !== undefined && code >= 0xe000) codes.set(glyph, code);
}

/**
 * Looks up an icon by the font's ligatures, which also cover former icon names.
 */
function codeOf(name: string): number {
	const buffer = new hb.Buffer();
	buffer.addText(name);
	buffer.guessSegmentProperties();
	hb.shape(font, buffer);
	const [glyph, ...others] = buffer.getGlyphInfos();
	const code = others.length === 0 ? codes.get(glyph!.codepoint) : undefined;
	return code ?? fail(`There is no icon "${name}". All names: https://fonts.google.com/icons`);
}

function fail(message: string): never {
	console.error(message);
	process.exit(1);
}

const check = process.argv[2] === '--check';
const added = check ? [] : process.argv.slice(2);
const names = [...new Set([...Object.keys(ICON_GLYPHS), ...added])].sort();
const icons = names.map((name) => ({ name, code: codeOf(name) }));

const text = icons.map(({ code }) => String.fromCodePoint(code)).join('');
const subset = await subsetFont(source, text, {
	targetFormat: 'woff2',
	variationAxes: { wght: 400, GRAD: 0, opsz: 24 }
});
const rows = icons.map(({ name, code }) => {
	const key = /^\d/.test(name) ? `'${name}'` : name;
	return `\t${key}: '\\u{${code.toString(16)}}'`;
});
const before = readFileSync(LIST, 'utf8');
const list = before.replace(/(?<=ICON_GLYPHS = \{\n).*?(?=\n\})/s, () => rows.join(',\n'));

if (check) {
	if (list !== before || !readFileSync(FONT).equals(subset)) {
		fail(`The icon font doesn't match ${LIST}. Run "npm run icons".`);
	}
	// Any quoted word counts as a use, also in the stand-in service, whose banners contain icon names.
	const code = globSync('{src,service}/**/*.{svelte,ts}', { exclude: [LIST] })
		.map((file) => readFileSync(file, 'utf8'))
		.join();
	const unused = names.filter((name) => !code.includes(`'${name}'`) && !code.includes(`"${name}"`));
	if (unused.length > 0) {
		fail(`Unused icons: ${unused.join(', ')}. Delete them from ${LIST} and run "npm run icons".`);
	}
} else {
	writeFileSync(FONT, subset);
	writeFileSync(LIST, list);
	console.log(`${names.length} icons, ${(subset.length / 1024).toFixed(0)} KB`);
}
