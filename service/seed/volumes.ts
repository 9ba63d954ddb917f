/*
 * Builds the volumes, chapters and editions of one seeded series. Volumes are added in order
 * through one closure that fills in the shared fields, and a single chapter counter runs through
 * the regular volumes, the optional next one and the simulpub one. Each build draws its variable
 * values from one dice object keyed by the path name, so adding or moving a draw can change what
 * is rolled after it. Release dates are counted from today, so the catalogue moves along with the
 * clock.
 */
import {
	simulpubVolume,
	type Chapter,
	type Edition,
	type Serie,
	type Volume
} from '../catalogue/model.ts';
import { daysFromToday } from '../clock.ts';
import { idOf } from '../state.ts';
import { dice, type Dice } from './dice.ts';
import { chapterTitles } from './fragments.ts';
import { scripts } from './scripts.ts';

export interface VolumeTraits {
	/**
	 * Counts the already released volumes only; those added through `next` and `simulpub` come on
	 * top.
	 */
	count: number;
	price: number;
	/** Numbers of the discounted volumes. */
	offers: number[];
	/** State of the volume that follows the last readable one. */
	next?: 'preorder' | 'unpublished' | 'unreleased';
	/**
	 * Adds one further volume of four chapters, independently of `next`.
	 */
	simulpub: boolean;
	/** Whether only the first pages of the first chapter are free. */
	preview: boolean;
	/** Whether all chapters are free. */
	free: boolean;
}

/** Chapter numbers continue from one volume to the next. */
export function makeVolumes(
	serie: Pick<Serie, 'pathName' | 'loadMode' | 'subscription' | 'pageStyle' | 'editors'>,
	traits: VolumeTraits
): Volume[] {
	const luck = dice(`volumes ${serie.pathName}`);
	// Needs at least one editor; with an empty list this throws.
	const editor = serie.editors.at(-1)!.editor;
	const volumes: Volume[] = [];
	let chapter = 0;

	const add = (number: number, chapters: Chapter[], dates: Partial<Volume>) => {
		const key = `${serie.pathName}#${number}`;
		const onOffer = traits.offers.includes(number);
		// Rounds to whole cents. The sale price is 60% of it, also in cents: 5.90 gives 354 / 100
		// = 3.54.
		const price = Math.round(traits.price * 100) / 100;
		// `dates` is spread last, so it can replace any default, as the simulpub volume does with
		// price and subscription.
		volumes.push({
			_id: idOf(`volume ${key}`),
			number,
			titleIT: number === simulpubVolume ? 'Simulpub' : `Volume ${number}`,
			coverImage: `/images/covers/${serie.pathName}/${number}.webp`,
			price: onOffer ? { price, salePrice: Math.round(price * 60) / 100 } : { price },
			subscription: serie.subscription,
			preorder: false,
			purchasable: true,
			discussion: { _id: idOf(`discussion ${key}`), commentsCount: 0 },
			editor: { _id: editor._id, name: editor.name },
			chapters,
			...dates
		});
	};
	// Advances the shared counter, so volumes must be built in reading order.
	const chapters = (volume: number, count: number) =>
		Array.from({ length: count }, () => {
			chapter += 1;
			return makeChapter(luck, serie, traits, volume, chapter);
		});
	// In 'chapter' mode a volume holds exactly one chapter and nothing is rolled.
	const perVolume = () => (serie.loadMode === 'chapter' ? 1 : luck.between(3, 5));

	for (let number = 1; number <= traits.count; number++) {
		// Before the roll, three volumes lie 130, 75 and 20 days back. The 55-day step is wider
		// than the roll, which keeps the dates in volume order.
		const releaseDate = daysFromToday(-20 - (traits.count - number) * 55 - luck.between(0, 9));
		add(number, chapters(number, perVolume()), { releaseDate, publicationDate: releaseDate });
	}
	const next = traits.count + 1;
	if (traits.next === 'preorder') {
		// Already published but released in 12 days; it stays purchasable, unlike the two cases
		// below.
		const dates = { releaseDate: daysFromToday(12), publicationDate: daysFromToday(-6) };
		add(next, chapters(next, perVolume()), { ...dates, preorder: true });
	} else if (traits.next === 'unreleased') {
		const dates = { releaseDate: daysFromToday(19), publicationDate: daysFromToday(-2) };
		add(next, chapters(next, perVolume()), { ...dates, purchasable: false });
	} else if (traits.next === 'unpublished') {
		// Here the publication date lies ahead too, whereas an 'unreleased' volume is already
		// published.
		const dates = { releaseDate: daysFromToday(48), publicationDate: daysFromToday(20) };
		add(next, chapters(next, perVolume()), { ...dates, purchasable: false });
	}
	if (traits.simulpub) {
		// One chapter a week: three are out and the last, 6 days ahead, is a preorder. Only the
		// third is free, whatever `traits.free` says, because these values replace those from
		// makeChapter.
		const days = [-15, -8, -1, 6];
		const list = chapters(simulpubVolume, days.length).map((one, index) => ({
			...one,
			free: index === 2,
			limited: false,
			coverImage: `/images/covers/${serie.pathName}/${simulpubVolume}-${one.number}.webp`,
			preorder: days[index]! > 0,
			releaseDate: daysFromToday(days[index]!)
		}));
		add(simulpubVolume, list, {
			releaseDate: daysFromToday(-15),
			price: { price: 0.99 },
			subscription: true
		});
	}
	return volumes;
}

function makeChapter(
	luck: Dice,
	serie: Pick<Serie, 'pathName' | 'pageStyle' | 'loadMode'>,
	traits: VolumeTraits,
	volume: number,
	number: number
): Chapter {
	const first = volume === 1 && number === 1;
	const script = first ? scripts[serie.pathName] : undefined;
	// Rolled even when a script decides the page count, so having a script does not change the
	// number of draws.
	const usual = serie.pageStyle === 'strip' ? luck.between(6, 9) : luck.between(9, 16);
	// Three script entries fill a page, with at least six pages: a length of 20 gives 7, a length
	// of 12 gives 6 instead of 4.
	const pages = script ? Math.max(6, Math.ceil(script.length / 3)) : usual;
	// The first chapter is free in every series; `limited` narrows that to a preview unless all
	// chapters are free. Titles step through the list by five and wrap around, shifted by the path
	// name's length. For comics, `extra` may hold one odd number, since the roll is doubled and
	// increased by one.
	return {
		_id: idOf(`chapter ${serie.pathName}#${volume}#${number}`),
		number,
		titleIT: chapterTitles[(number * 5 + serie.pathName.length) % chapterTitles.length]!,
		pages,
		free: first || traits.free,
		limited: first && traits.preview && !traits.free,
		extra: serie.pageStyle === 'comics' && luck.chance(60) ? [luck.between(1, 2) * 2 + 1] : []
	};
}

/**
 * The order matters: the first name is kept in every series, and the index sets both the volume
 * count and the cover suffix.
 */
const editionNames = ['Edizione regolare', 'Edizione Deluxe', 'Cofanetto da collezione'];

export function makeEditions(pathName: string, count: number): Edition[] {
	const luck = dice(`editions ${pathName}`);
	const names = editionNames.slice(0, luck.chance(60) ? 1 : luck.between(2, 3));
	// For 10 regular volumes the editions get 10, 5 and 4 volumes; a count of 0 still gives one
	// each.
	return names.map((name, index) => {
		// Deluxe editions combine several regular volumes, so they have fewer volumes.
		const length = Math.max(1, Math.ceil(count / (index + 1)));
		const cover = (file: string) => `/images/covers/${pathName}/${file}.webp`;
		// The first edition reuses the cover paths of makeVolumes, while later ones add a suffix
		// such as `3-e1`. Volumes 1, 5, 9 and so on get a gallery, whose paths carry no edition
		// suffix and are therefore the same in every edition.
		return {
			_id: idOf(`edition ${pathName} ${name}`),
			name,
			volumes: Array.from({ length }, (_, at) => ({
				number: at + 1,
				coverImage: cover(index ? `${at + 1}-e${index}` : `${at + 1}`),
				gallery:
					at % 4 === 0 ? [{ image: cover(`${at + 1}-v1`) }, { image: cover(`${at + 1}-v2`) }] : []
			}))
		};
	});
}
