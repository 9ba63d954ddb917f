/**
 * Reduces the icon font to the glyphs that the app uses, and writes their code points.
 * Run `npm run icons` after using a new icon; `--check` only reports missing icons.
 */
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { convert } from 'fontverter';
import * as hb from 'harfbuzzjs';
import { format, resolveConfig } from 'prettier';
import subsetFont from 'subset-font';

const SOURCE = 'node_modules/material-symbols/material-symbols-rounded.woff2';
const FONT = 'src/lib/kit/media/icons.woff2';
const TABLE = 'src/lib/kit/media/icon-glyphs.ts';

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
function codeOf(name: string): number | undefined {
	const buffer = new hb.Buffer();
	buffer.addText(name);
	buffer.guessSegmentProperties();
	hb.shape(font, buffer);
	const [glyph, ...others] = buffer.getGlyphInfos();
	return others.length === 0 ? codes.get(glyph!.codepoint) : undefined;
}

const COMMENTS = /(?<=^|\s)(\/\*[\s\S]*?\*\/|\/\/.*$)|<!--[\s\S]*?-->/gm;

const words = new Set<string>();
for (const file of globSync('src/**/*.{svelte,ts}')) {
	if (file === TABLE || file.endsWith('.test.ts')) continue;
	const code = readFileSync(file, 'utf8').replace(COMMENTS, '');
	for (const [, word] of code.matchAll(/['"`]([a-z0-9_]+)['"`]/g)) {
		words.add(word!);
	}
}
const used = [...words].sort().flatMap((name): [string, number][] => {
	const code = codeOf(name);
	return code === undefined ? [] : [[name, code]];
});

if (process.argv.includes('--check')) {
	const table = readFileSync(TABLE, 'utf8');
	const present = new Set([...table.matchAll(/^\t'?(\w+)'?: /gm)].map((match) => match[1]!));
	const missing = used.map(([name]) => name).filter((name) => !present.has(name));
	if (missing.length > 0) {
		console.error(`Icons used but not in the font: ${missing.join(', ')}. Run "npm run icons".`);
		process.exit(1);
	}
	process.exit(0);
}

const cut = await subsetFont(source, used.map(([, code]) => String.fromCodePoint(code)).join(''), {
	targetFormat: 'woff2',
	variationAxes: { wght: 400, GRAD: 0, opsz: 24 }
});
writeFileSync(FONT, cut);

const rows = used.map(([name, code]) => `${JSON.stringify(name)}: '\\u{${code.toString(16)}}'`);
const table = `/** Written by scripts/icons.ts. */\nexport const ICON_GLYPHS: Record<string, string> = {${rows.join(',')}};`;
writeFileSync(
	TABLE,
	await format(table, { ...(await resolveConfig(TABLE)), parser: 'typescript', plugins: [] })
);
console.log(`${used.length} icons, ${(cut.length / 1024).toFixed(0)} KB`);
