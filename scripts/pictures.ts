/**
 * Renders each SVG in scripts/pictures to the same path in static: as WebP, or in the format that its
 * name contains ("app_icon.png.svg").
 */
import { globSync, mkdirSync } from 'node:fs';
import { dirname, extname, join } from 'node:path';
import sharp from 'sharp';

const SOURCES = 'scripts/pictures';

for (const path of globSync('**/*.svg', { cwd: SOURCES })) {
	const name = path.slice(0, -'.svg'.length);
	const picture = join('static', extname(name) ? name : `${name}.webp`);
	mkdirSync(dirname(picture), { recursive: true });
	const format = extname(picture).slice(1) as 'jpeg' | 'png' | 'webp';
	await sharp(join(SOURCES, path)).toFormat(format, { quality: 86 }).toFile(picture);
}

/** Animated loading indicator: a book with turning pages. */
const pages = 20;
const turning = (share: number) => {
	const width = Math.cos(share * Math.PI);
	const colour = width > 0 ? '#ffe9c2' : '#e6e0ff';
	return `<path transform="translate(48 0) scale(${width.toFixed(3)} 1)" d="M0 84c20-11 34-34 39-68C20 19 5 33 0 56z" fill="${colour}"/>`;
};
const frames = Array.from({ length: pages }, (_, index) =>
	Buffer.from(
		`<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 96 96"><path d="M48 88C25 77 9 52 4 14c22 2 38 17 44 44z" fill="#8f7cf6"/><path d="M48 88c23-11 39-36 44-74-22 2-38 17-44 44z" fill="#febb4f"/>${turning(index / pages)}</svg>`
	)
);
await sharp(frames, { join: { animated: true } })
	.gif({ loop: 0, delay: frames.map(() => 50), colours: 32 })
	.toFile('static/placeholder/vorlan.gif');
