/*
 * Creates the demo reviews: first the written ones, each matched to a fitting series and an
 * author, then plain votes from the users' libraries. The `reviewers` map links both steps and
 * keeps each user to one record per series, which the review endpoints rely on when they look up a
 * user's own review.
 */
import type { Serie } from '../catalogue/model.ts';
import { daysFromNow } from '../clock.ts';
import { dice } from '../seed/dice.ts';
import { findUser, idOf, type State } from '../state.ts';
import { Casting, readable, toHtml } from './casting.ts';
import { writtenReviews, type Mood, type WrittenReview } from './texts/reviews.ts';

const genresOf: Record<Mood, string[]> = {
	action: ['Azione', 'Avventura', 'Western'],
	fear: ['Horror', 'Thriller'],
	love: ['Romantico'],
	sport: ['Sportivo'],
	laughs: ['Commedia', 'Umoristico'],
	worlds: ['Fantasy', 'Fantascienza'],
	mystery: ['Mistero', 'Poliziesco', 'Thriller'],
	everyday: ['Vita quotidiana', 'Drammatico']
};

/**
 * A review without a mood fits any digital series. One that contains the placeholder `{v}` also
 * needs a series with more than two readable entries.
 */
function suits(serie: Serie, { mood, title, text }: WrittenReview): boolean {
	if (!serie.digital || (mood && !serie.genres.some(({ name }) => genresOf[mood].includes(name)))) {
		return false;
	}
	return !`${title} ${text}`.includes('{v}') || readable(serie).length > 2;
}

export function seedReviews(state: State): void {
	const luck = dice('reviews');
	const casting = new Casting(state, luck);
	const reader = findUser(state, 'lettore')!;
	const reviewers = new Map<string, Set<string>>();

	writtenReviews.forEach((written, index) => {
		const series = casting.series.filter((serie) => suits(serie, written));
		// If no series suits the text, any series from the casting may get it.
		const serie = casting.favour(series.length ? series : casting.series);
		const taken = reviewers.get(serie.pathName) ?? new Set();
		// Some of the reviews are by the demo user "lettore".
		const own = index % 24 === 7 && !taken.has(reader._id);
		// The demo user is tried at indexes 7, 31, 55 and so on. If that user already reviewed the
		// series, another writer is chosen.
		const author = own ? reader : casting.writerOf(`${written.title} ${written.text}`, taken);
		// A text whose author already reviewed this series is dropped.
		if (taken.has(author._id)) return;
		reviewers.set(serie.pathName, taken.add(author._id));
		state.reviews.push({
			_id: idOf(`review ${index}`),
			userId: author._id,
			pathName: serie.pathName,
			title: casting.fill(written.title, serie),
			text: toHtml(casting.fill(written.text, serie)),
			vote: written.vote,
			private: false,
			createdAt: casting.momentSince(serie.createdAt)
		});
	});

	// Most users only vote and write no review.
	for (const { userId, pathName, status } of state.library) {
		// Finished series always get a vote; for the others, chance decides.
		const voted = status === 'completed' || luck.chance(25);
		// Skips users who wrote a review of this series, since that record already holds their
		// vote.
		if (!voted || reviewers.get(pathName)?.has(userId)) continue;
		state.reviews.push({
			_id: idOf(`vote ${userId} ${pathName}`),
			userId,
			pathName,
			title: '',
			text: '',
			vote: luck.between(6, 10),
			private: false,
			createdAt: daysFromNow(-luck.between(1, 200))
		});
	}
}
