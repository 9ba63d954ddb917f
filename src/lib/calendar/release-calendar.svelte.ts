import { get } from 'svelte/store';

import { loadFollowedSeries, cachedSerie } from '#lib/comics/serie/user-records.ts';
import { getCalendarDetails } from '#lib/core/api/catalogue.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { showGenericError } from '#lib/core/notice.ts';
import type { CalendarEvent, Serie } from '#lib/core/records.ts';
import { logged } from '#lib/core/stores.ts';
import { calendarMonthBounds, monthOf, rebuildDayMaps, type Month } from './day-maps.ts';

export const isSameMonth = (one: Month, other: Month) =>
	one.month === other.month && one.year === other.year;

/** State of the release calendar: the events of one month in three lists. */
export class ReleaseCalendar {
	/** Displayed month. */
	month = $state.raw<Month>(monthOf());
	/** Month that is loading. */
	coming = $state.raw<Month>();
	/**
	 * Whether the user has selected the month. If not, the list states that there are no earlier and later
	 * events.
	 */
	picked = $state(false);
	followedOnly = $state(false);
	ready = $state(false);
	error = $state(false);
	/** List and filter for which the initial scroll position was set. */
	placedFor = '';
	/** Date on which the initial scroll position was set, and this position in px. */
	placed?: { on: string; at: number | undefined };

	#events = $state.raw<CalendarEvent[]>([]);
	/** IDs of followed series; undefined until loaded. */
	#followed = $state.raw<readonly string[]>();

	/** The cache takes precedence, because it contains changes made since the calendar was opened. */
	readonly #isFollowed = (serie: Serie) =>
		cachedSerie(serie).following ?? this.#followed?.includes(serie._id ?? '') ?? false;
	readonly days = $derived(
		rebuildDayMaps(this.#events, this.followedOnly ? this.#isFollowed : undefined)
	);

	constructor() {
		void this.open();
	}

	/** True until events and, if needed, followed series are loaded. */
	get loading(): boolean {
		return !this.ready || (this.followedOnly && !this.#followed);
	}

	async open(): Promise<void> {
		this.error = false;
		await Promise.all([this.#load(this.month), this.#loadFollowedSeries()]);
	}

	/** Loads another month. The current one remains until then, or if the request fails. */
	async pick(month: Month): Promise<void> {
		if (await this.#load(month)) this.picked = true;
	}

	/**
	 * Opens the current month once the device is online. The displayed month remains if `isCurrent` returns
	 * false after loading.
	 */
	async showNow(isCurrent = () => true): Promise<void> {
		await untilOnline();
		const now = monthOf();
		if (this.coming && isSameMonth(this.coming, now)) return;
		if (await this.#load(now, isCurrent)) this.picked = false;
	}

	/**
	 * If the followed series can't be loaded, the filter is turned off again: an empty month would be
	 * misleading.
	 */
	async toggleFollowed(): Promise<void> {
		this.followedOnly = !this.followedOnly;
		if (!this.followedOnly || this.#followed) return;
		await this.#loadFollowedSeries();
		if (this.#followed) return;
		this.placedFor = '';
		this.followedOnly = false;
		showGenericError();
	}

	async #load(month: Month, isCurrent = () => true): Promise<boolean> {
		this.coming = month;
		const { data, error } = await getCalendarDetails({ filter: calendarMonthBounds(month) });
		// The user has selected another month during the request.
		if (this.coming !== month) return false;
		this.coming = undefined;
		if (!isCurrent()) return false;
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

	async #loadFollowedSeries(): Promise<void> {
		if (!get(logged)) return;
		const { data, error } = await loadFollowedSeries();
		if (!error) this.#followed = data.map(({ topic }) => topic);
	}
}
