/*
 * Draws the images under `/images/` on request. The route strips the `.webp` ending, `paintingAt`
 * turns the path into a cache key and a drawing function with the help of the records in `state`,
 * and `cached` receives both. Paths that lead to no picture end as "not found".
 */
import {
	cached,
	drawAvatar,
	drawBanner,
	drawCharacter,
	drawCover,
	drawEmblem,
	drawSlide,
	drawTile,
	isSlide,
	type CoverKind,
	type CoverSpec,
	type Picture
} from '../art/index.ts';
import type { Routes } from '../http.ts';
import { slug } from '../seed/slug.ts';
import { findSerie, type State } from '../state.ts';
import { simulpubVolume } from './model.ts';

/**
 * Categories that aren't listed are drawn as `comics`; see `coverAt`.
 */
const coverKinds: Record<string, CoverKind> = {
	Manga: 'manga',
	Manhwa: 'manhwa',
	Manhua: 'manhwa',
	Webcomic: 'webcomic',
	Italiano: 'italian',
	Girandola: 'italian'
};

/** Picture to draw, with its cache key. */
interface Painting {
	/**
	 * Must contain everything that changes the drawing, or two different pictures would share one
	 * cache entry.
	 */
	key: unknown[];
	/**
	 * A function, so that describing a picture doesn't yet draw it.
	 */
	draw: () => Promise<Picture>;
}

/**
 * Returns the picture for a path such as "covers/capitan-ritardo/2"; undefined if the path is unknown.
 */
function paintingAt(state: State, path: string): Painting | undefined {
	// "covers/capitan-ritardo/2" gives the kind "covers", the name "capitan-ritardo" and the file
	// "2". With two parts, `file` is undefined.
	const [kind, name = '', file] = path.split('/');
	if (!name) return undefined;
	if (kind === 'covers') return coverAt(state, name, file);
	if (kind === 'layers' && (file === 'scene' || file === 'title')) {
		return coverAt(state, name, '0', file);
	}
	if (kind === 'characters') {
		const character = state.characters.find(({ profileImage }) => profileImage.includes(path));
		if (!character) return undefined;
		// Adding the character's name keeps pictures apart when two paths share the same second
		// part.
		const seed = `${name} ${character.name}`;
		return { key: [kind, seed], draw: () => drawCharacter(seed, character.name) };
	}
	// The kinds below have paths of two parts, so a third part makes the path unknown. Covers,
	// layers and characters must be handled before this line.
	if (file !== undefined) return undefined;
	if (kind === 'banners') {
		const playlist = state.playlists.find(({ image }) => image.includes(path));
		// A series' title takes precedence over a playlist's. A name that belongs to neither still
		// gets a banner, without a title.
		const title = findSerie(state, name)?.title.it ?? playlist?.title;
		return { key: [kind, name, title], draw: () => drawBanner({ seed: name, title }) };
	}
	if (kind === 'slides') {
		return isSlide(name) ? { key: [kind, name], draw: () => drawSlide(name) } : undefined;
	}
	if (kind === 'avatars') return { key: [kind, name], draw: () => drawAvatar(name) };
	if (kind === 'publishers') {
		const editor = state.editors.find((one) => slug(one.name) === name);
		return editor && { key: [kind, name], draw: () => drawEmblem(name, editor.name) };
	}
	if (kind === 'tiles') {
		// Unknown names are drawn too, with the name itself as the motif.
		const motif = state.tags.find((tag) => slug(tag.name) === name)?.name ?? name;
		return { key: [kind, motif], draw: () => drawTile(name, motif) };
	}
	return undefined;
}

/** `file` is the volume's number, with a suffix for alternative covers ("0-anime"). */
function coverAt(
	state: State,
	pathName: string,
	file = '0',
	layer?: CoverSpec['layer']
): Painting | undefined {
	const serie = findSerie(state, pathName);
	// "0-anime" gives number "0" and variant "anime", and "2" gives no variant. Other forms, such
	// as "x", match nothing and leave `number` undefined.
	const [, number, variant] = /^(\d+)(?:-(\w+))?$/.exec(file) ?? [];
	if (!serie || number === undefined) return undefined;
	const volume = Number(number);
	// Volume 0 and the simulpub volume both end up without a number. A variant changes only the
	// seed.
	const spec: CoverSpec = {
		seed: variant ? `${pathName} ${variant}` : pathName,
		title: serie.shortName || serie.title.it,
		kind: coverKinds[serie.category.name] ?? 'comics',
		volume: volume === simulpubVolume ? undefined : volume || undefined,
		layer
	};
	return { key: ['cover', spec], draw: () => drawCover(spec) };
}

export const pictureRoutes: Routes = (app, state) => {
	app.get('/images/*', async (request, reply) => {
		const path = (request.params as { '*': string })['*'];
		const painting = path.endsWith('.webp') && paintingAt(state, path.slice(0, -'.webp'.length));
		if (!painting) return reply.callNotFound();
		const { data, type } = await cached(JSON.stringify(painting.key), painting.draw);
		// Browsers may reuse a picture for 604800 seconds, which is seven days, and pages of other
		// origins may embed it.
		return reply
			.header('cache-control', 'public, max-age=604800')
			.header('cross-origin-resource-policy', 'cross-origin')
			.type(type)
			.send(Buffer.from(data));
	});
};
