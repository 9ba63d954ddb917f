/*
 * Builds the answers that describe a series, from a short list entry to the full detail page. The
 * larger views are made from the smaller ones: `detailView` spreads `cardView`, which in turn
 * spreads `figures`, and later keys replace earlier ones. Nothing is stored here; comments, wishes
 * and library counts are worked out from `state` on each call.
 */
import type { User } from '../accounts/model.ts';
import { libraryData } from '../library/records.ts';
import type { State } from '../state.ts';
import { simulpubVolume, type Serie } from './model.ts';

/** Counts and prices of a series for lists and the search index. */
export function figures(serie: Serie) {
	// Leaves the simulpub volume out of the volume counts and prices; its chapters still count in
	// `digitalChapters`.
	const volumes = serie.volumes.filter(({ number }) => number !== simulpubVolume);
	const prices = volumes.map(({ price }) => price.salePrice ?? price.price);
	const paper = serie.editions[0]?.volumes.length ?? 0;
	// With 3 digital volumes and 5 in the first paper edition, `volumesNumber` is 5. Without
	// prices both limits are 0, as `Math.min()` of nothing would be Infinity.
	return {
		digitalVolumes: volumes.length,
		paperVolumes: paper,
		volumesNumber: Math.max(volumes.length, paper),
		digitalChapters: serie.volumes.reduce((sum, { chapters }) => sum + chapters.length, 0),
		minPrice: prices.length ? Math.min(...prices) : 0,
		maxPrice: prices.length ? Math.max(...prices) : 0,
		promoVolumes: volumes.filter(({ price }) => price.salePrice).map(({ number }) => number),
		preorderDv: volumes.some(({ preorder }) => preorder)
	};
}

const editorSummary = ({ editor, role }: Serie['editors'][number]) => ({
	role,
	editor: { _id: editor._id, name: editor.name, profileImage: editor.profileImage }
});

/** Series as an entry of a list. */
export function cardView(state: State, serie: Serie, user?: User) {
	// Takes out the long lists; `detailView` adds volumes and editions again.
	const { volumes: _volumes, editions: _editions, related: _related, ...fields } = serie;
	const counts = figures(serie);
	return {
		...fields,
		...counts,
		titleIT: serie.title.it,
		chapters: counts.digitalChapters,
		editors: serie.editors.map(editorSummary),
		userData: libraryData(state, user, serie)
	};
}

/**
 * Keeps the day of an ISO date; a missing date stays undefined.
 */
const day = (date?: string) => date?.slice(0, 10);

export function detailView(state: State, serie: Serie, user?: User) {
	return {
		...cardView(state, serie, user),
		...wishesOf(state, serie, user),
		startDate: day(serie.startDate),
		endDate: day(serie.endDate),
		volumes: volumesOf(state, serie),
		editions: serie.editions,
		libraryDigital: state.library.filter(
			({ pathName, format }) => pathName === serie.pathName && format.includes('digital')
		).length,
		libraryPaper: state.library.filter(
			({ pathName, format }) => pathName === serie.pathName && format.includes('paper')
		).length,
		partners: [],
		characters: state.characters.filter(({ series }) => series.some(({ _id }) => _id === serie._id))
	};
}

/** Volumes with their current number of comments. */
export function volumesOf(state: State, serie: Serie) {
	// Returns copies, so the stored volumes keep their own `discussion`.
	return serie.volumes.map((volume) => {
		const { _id } = volume.discussion;
		const commentsCount = state.threads.filter(({ entityId }) => entityId === _id).length;
		return { ...volume, discussion: { _id, commentsCount } };
	});
}

export function wishesOf(state: State, serie: Serie, user?: User) {
	// Without a user the id is undefined, which matches no stored wish, so both answers are false.
	const has = (format: string) =>
		state.formatWishes.some(
			(wish) =>
				wish.userId === user?._id && wish.pathName === serie.pathName && wish.format === format
		);
	return { wishDigital: has('wishDigital'), wishPaper: has('wishPaper') };
}
