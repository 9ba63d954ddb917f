import { get } from 'svelte/store';

import { askFollowed, ownSerie } from '#lib/comics/serie/own-records.ts';
import { getCalendarDetails } from '#lib/core/api/catalogue.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { CalendarEvent, Serie } from '#lib/core/records.ts';
import { logged } from '#lib/core/stores.ts';
import { calendarMonthBounds, monthOf, rebuildDayMaps, type Month } from './day-maps.ts';

export const isSameMonth = (one: Month, other: Month) =>
	one.month === other.month && one.year === other.year;

/** One month of releases and events, in its three lists. */
export class ReleaseCalendar {
	/** The one that the lists hold. */
	month = $state.raw<Month>(monthOf());
	/** The one that is on its way. */
	coming = $state.raw<Month>();
	/** The user has chosen a month; there may be more before and after it. */
	picked = $state(false);
	followedOnly = $state(false);
	ready = $state(false);
	error = $state(false);
	/** The list and the state of it that the screen has been placed in. */
	placedFor = '';

	#events = $state.raw<CalendarEvent[]>([]);
	/** Missing as long as the service hasn't told. */
	#followed = $state.raw<readonly string[]>();

	/** Also those that have been followed, or no longer are, since the calendar was opened. */
	readonly #isFollowed = (serie: Serie) =>
		ownSerie(serie).following ?? this.#followed?.includes(serie._id ?? '') ?? false;
	readonly days = $derived(
		rebuildDayMaps(this.#events, this.followedOnly ? this.#isFollowed : undefined)
	);

	constructor() {
		void this.open();
	}

	/** It is not known yet what the lists hold. */
	get loading(): boolean {
		return !this.ready || (this.followedOnly && !this.#followed);
	}

	async open(): Promise<void> {
		this.error = false;
		await Promise.all([this.#load(this.month), this.#askFollowed()]);
	}

	/** The old month stays until the new one has come, or for good when it doesn't. */
	async pick(month: Month): Promise<void> {
		if (await this.#load(month)) this.picked = true;
	}

	/** A link leads to what comes out now, whatever month was looked at before. */
	async showNow(): Promise<void> {
		const now = monthOf();
		if (this.coming && isSameMonth(this.coming, now)) return;
		if (await this.#load(now)) this.picked = false;
	}

	/** Without what the user follows an empty month would stand for a failure. */
	async toggleFollowed(): Promise<void> {
		this.followedOnly = !this.followedOnly;
		if (!this.followedOnly || this.#followed) return;
		await this.#askFollowed();
		if (this.#followed) return;
		this.placedFor = '';
		this.followedOnly = false;
		showGenericError();
	}

	async #load(month: Month): Promise<boolean> {
		this.coming = month;
		const { data, error } = await getCalendarDetails({ filter: calendarMonthBounds(month) });
		// Another one has been chosen meanwhile.
		if (this.coming !== month) return false;
		this.coming = undefined;
		if (error) {
			if (this.ready) showGenericError();
			else this.error = true;
			return false;
		}
		this.#events = data;
		this.month = month;
		this.placedFor = '';
		this.ready = true;
		this.error = false;
		return true;
	}

	async #askFollowed(): Promise<void> {
		if (!get(logged)) return;
		const { data, error } = await askFollowed();
		if (!error) this.#followed = data.map(({ topic }) => topic);
	}
}
