/** Texts and covers of a calendar entry. */
import { titleOf } from '#lib/core/series.ts';
import { publisherOf, type CalendarEntry, type CalendarListName } from './day-maps.ts';

/** Returns the digital or paper volumes of an entry, depending on the list that contains it. */
const volumesOf = ({ volume, paperVolume }: CalendarEntry, from: CalendarListName) =>
	({ digital: volume, paper: paperVolume, extra: [] })[from];

/** Returns one cover, or two for several series. Empty if there is none. */
export function coversOf(event: CalendarEntry, from: CalendarListName): string[] {
	const { series, volume, paperVolume, media, coverImage } = event;
	const [first, second] = series;
	if (second) return [first!.coverImage, second.coverImage];
	const [one, other] = volumesOf(event, from);
	const [paper, otherPaper] = paperVolume;
	const either = (...covers: (string | undefined)[]) => covers.find(Boolean) ?? '';
	if (other) {
		return [
			either(one?.coverImage, first?.coverImage, paper?.coverImage),
			either(other.coverImage, otherPaper?.coverImage, first?.coverImage)
		];
	}
	const cover =
		from === 'extra'
			? either(media[0]?.coverImage, first?.coverImage, coverImage, volume[0]?.coverImage)
			: either(one?.coverImage, first?.coverImage);
	return cover ? [cover] : [];
}

export const entryTitle = ({ type, series, title }: CalendarEntry) =>
	(type === 'release_volume' && series[0] ? titleOf(series[0].title) : title) ?? '';

/** Returns the suffix of the translation key ("volume" or "chapter") and the released numbers. */
export function releasedParts(event: CalendarEntry, from: CalendarListName) {
	const volumes = volumesOf(event, from);
	const [key, parts] =
		volumes.length > 0 || from !== 'digital' ? ['volume', volumes] : ['chapter', event.chapter];
	if (event.type !== 'release_volume' || parts.length === 0) return undefined;
	return { key, numbers: parts.map(({ number }) => number).join(', ') };
}

export function detailsOf(event: CalendarEntry): string[] {
	const { type, series, media, location } = event;
	const [first, ...others] = series;
	const category = first?.category ?? '';
	if (type === 'release_volume') return [category];
	if (type === 'adaptation') {
		const kind = media[0]?.type ?? '';
		return [kind.charAt(0).toUpperCase() + kind.slice(1)];
	}
	if (type !== 'announcement') return [location || 'Online'];
	return others.length > 0
		? [
				`${titleOf(first!.title)} e ${others.length === 1 ? 'un’altra' : `altre ${others.length}`} serie`
			]
		: [category, publisherOf(event)?.name ?? ''];
}
