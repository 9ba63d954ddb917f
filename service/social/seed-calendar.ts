/*
 * Fills `state.calendar` with events around today: digital and paper releases, happenings from a
 * text list, and adaptations of series. All of them go through the `add` function in
 * `seedCalendar`, which supplies default fields, and only series with `show` take part.
 * `addReleases` uses the known dates of volumes and chapters, then invents upcoming volumes for
 * ongoing series.
 */
import { simulpubVolume, type Serie } from '../catalogue/model.ts';
import { daysUntil, italianTime, now } from '../clock.ts';
import { dice } from '../seed/dice.ts';
import { idOf, type State } from '../state.ts';
import type { CalendarEvent } from './model.ts';
import { happenings } from './texts/happenings.ts';

const day = 24 * 60 * 60 * 1000;
/**
 * Days before and after today within which releases and adaptations are added. Day 190 itself
 * still counts.
 */
const reach = 190;

const wholeDay = (days: number) => ({
	startDate: italianTime(days, '00:00'),
	endDate: italianTime(days, '23:59')
});

const adaptation = (type: string, coverImage: string): CalendarEvent['media'][number] => ({
	type,
	coverImage,
	platform: type === 'film' ? { cinema: true } : { tv: true, streaming: true }
});

function calendarSerie({ _id, pathName, title, category, coverImage, editors }: Serie) {
	// Uses the last editor in the list and throws if the list is empty, so every series passed in
	// needs at least one.
	const { name, profileImage } = editors.at(-1)!.editor;
	return {
		_id,
		pathName,
		title,
		titleIT: title.it,
		category: category.name,
		coverImage,
		editor: { name, profileImage },
		editors: [name]
	};
}

export function seedCalendar(state: State): void {
	// The event is spread last, so its fields replace the defaults.
	const add = (event: Partial<CalendarEvent> & Pick<CalendarEvent, 'type' | 'dates'>) =>
		state.calendar.push({
			_id: idOf(`event ${state.calendar.length}`),
			title: '',
			description: '',
			location: '',
			link: '',
			coverImage: '',
			media: [],
			content: undefined,
			series: [],
			volume: [],
			paperVolume: [],
			chapter: [],
			...event
		});
	const visible = state.series.filter(({ show }) => show);
	for (const serie of visible) addReleases(serie, add);

	// Takes out the fields that need converting, so that the rest can be spread into the event
	// unchanged. `series` is a number here: how many of the first 60 shown series to draw.
	for (const { days, hours, pictures, series = 0, medium, ...happening } of happenings) {
		add({
			...happening,
			dates: days.map((from) => {
				// Compares times as text, so hours need two digits. With `22:00-02:00`, the end
				// sorts before the start and moves to the next day; with `10:00-18:00`, both stay
				// on the same day.
				const [start = '', end = ''] = hours?.split('-') ?? [];
				if (!hours) return wholeDay(from);
				// An end time before the start time is on the next day.
				const last = end < start ? from + 1 : from;
				return { startDate: italianTime(from, start), endDate: italianTime(last, end) };
			}),
			coverImage: `/images/banners/${pictures}.webp`,
			media: medium ? [adaptation(medium, `/images/banners/${pictures}.webp`)] : [],
			series: dice(happening.title).some(visible.slice(0, 60), series).map(calendarSerie)
		});
	}

	for (const serie of visible) {
		for (const { type, title, coverImage, dateLaunch } of serie.otherMedia) {
			const days = daysUntil(dateLaunch);
			if (Math.abs(days) > reach) continue;
			// The type is put in lower case because `adaptation` compares it with `film` to choose
			// between cinema and television.
			add({
				type: 'adaptation',
				title,
				dates: [wholeDay(days)],
				media: [adaptation(type.toLowerCase(), coverImage)],
				series: [calendarSerie(serie)]
			});
		}
	}
}

function addReleases(
	serie: Serie,
	add: (event: Pick<CalendarEvent, 'type' | 'dates' | 'series'> & Partial<CalendarEvent>) => void
): void {
	const luck = dice(`calendar ${serie.pathName}`);
	const release = (days: number, what: Partial<CalendarEvent>) => {
		if (Math.abs(days) > reach) return;
		add({
			type: 'release_volume',
			dates: [wholeDay(days)],
			series: [calendarSerie(serie)],
			...what
		});
	};

	// Number and day of the last regular volume, from which the forecast below continues. This
	// relies on `serie.volumes` being in ascending order. A series without regular volumes starts
	// at volume 1.
	let last = 0;
	let lastDays = 0;
	for (const { number, coverImage, releaseDate, chapters } of serie.volumes) {
		// Chapters in this special volume are released one by one. `continue` keeps its number out
		// of `last`, or the forecast would count on from it.
		if (number === simulpubVolume) {
			for (const chapter of chapters) {
				release(daysUntil(chapter.releaseDate!), { chapter: [{ number: chapter.number }] });
			}
			continue;
		}
		last = number;
		lastDays = daysUntil(releaseDate!);
		release(lastDays, { volume: [{ number, coverImage }] });
	}
	const ongoing = serie.status === 'ongoing';
	const next = (number: number) => [
		{ number, coverImage: `/images/covers/${serie.pathName}/${number}.webp` }
	];
	if (serie.digital && ongoing) {
		// If volume 7 came out 20 days ago and the draws are 50, 60, 60 and 60, volumes 8, 9 and
		// 10 fall on days 30, 90 and 150, and day 210 ends the loop. A date that isn't in the
		// future uses up its number without an event.
		for (let days = lastDays + luck.between(45, 70), number = last + 1; days < reach; number++) {
			if (days > 0) release(days, { volume: next(number) });
			days += luck.between(50, 75);
		}
	}

	const printed = serie.editions[0]?.volumes.length ?? 0;
	const since = luck.between(3, 60);
	// Adds up to three past paper releases, 60 days apart. With 5 printed volumes and `since` at
	// 10, volumes 5, 4 and 3 fall on days -10, -70 and -130.
	for (let back = 0; back < Math.min(3, printed); back++) {
		release(-since - back * 60, { paperVolume: next(printed - back) });
	}
	// Leaves one month without paper releases, to test how the app displays an empty list.
	const months = new Date(now().getTime() + 90 * day).getUTCMonth();
	// Continues 60 days after the latest paper release: with `since` at 10, the next volume falls
	// on day 50. Comparing only the month's index is enough, because `reach` is shorter than a
	// year. A volume in the skipped month still uses up its number.
	for (let days = 60 - since, number = printed + 1; ongoing && printed && days < reach; number++) {
		const month = new Date(now().getTime() + days * day).getUTCMonth();
		if (month !== months) release(days, { paperVolume: next(number) });
		days += luck.between(55, 70);
	}
}
