import { FORMAT_FILTERS, LIMIT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from './filters.ts';
import { MISSING_LIST, type IndexedSerie } from './rows.ts';

/** Columns for filtering and sorting, as typed arrays that are fast to transfer and to scan. */
export interface Columns {
	numbers: Record<keyof typeof NUMBERS, Float64Array>;
	names: Record<(typeof NAMES)[number], NameColumn>;
	/** Rank of each series in each sort order. Equal values have the same rank. */
	orders: Record<'title' | keyof typeof ORDERS, Uint32Array>;
}

export interface NameColumn {
	/** Distinct names. Index 0 is undefined, for series without a value. */
	names: (string | undefined)[];
	/** Indexes into `names`, for all series in sequence. */
	ids: Uint32Array;
	/** Offset of each series in `ids`, followed by the end of the last one. */
	starts: Uint32Array;
}

type Read<T> = (serie: IndexedSerie) => T;

const mapValues = <Key extends string, In, Out>(
	table: Record<Key, In>,
	change: (value: In, key: Key) => Out
): Record<Key, Out> =>
	Object.fromEntries(
		Object.entries<In>(table).map(([key, value]) => [key, change(value, key as Key)])
	) as Record<Key, Out>;

const NUMBERS = {
	show: ({ show }) => show,
	...mapValues(
		FORMAT_FILTERS,
		(_, format): Read<boolean> =>
			(serie) =>
				serie[format]
	),
	...mapValues(SWITCH_FILTERS, ({ isOn }) => isOn),
	...mapValues(LIMIT_FILTERS, ({ valueOf }) => valueOf)
} satisfies Record<string, Read<number | boolean>>;

const NAMES = ['status', ...Object.values(NAME_FILTERS).map(({ field }) => field)] as const;

/** Returns a series' rank for sorting. Series without a rank are sorted last. */
const placeOf = (place?: number) => place || Number.MAX_VALUE;

const ORDERS = {
	startDate: ({ lastUpdate }) => Date.parse(lastUpdate ?? '') || 0,
	ranking: ({ ranking }) => placeOf(ranking),
	readingsPosition: ({ readingsPosition }) => placeOf(readingsPosition),
	popularity: ({ popularity }) => placeOf(popularity)
} satisfies Record<string, Read<number>>;

export function buildColumns(series: IndexedSerie[]): Columns {
	const titles = series.map(({ title }) => title.it);
	return {
		numbers: mapValues(NUMBERS, (valueOf) =>
			Float64Array.from(series.map((serie) => Number(valueOf(serie))))
		),
		names: Object.fromEntries(
			NAMES.map((field) => [field, nameColumn(series.map((serie) => serie[field]))])
		) as Columns['names'],
		orders: {
			title: orderOf(titles, (a, b) => a.localeCompare(b)),
			...mapValues(ORDERS, (keyOf) => orderOf(series.map(keyOf), (a, b) => a - b))
		}
	};
}

function nameColumn(values: (string | string[] | undefined)[]): NameColumn {
	const names: NameColumn['names'] = [undefined];
	const known = new Map<string, number>();
	const idOf = (name: string) => {
		const id = known.get(name) ?? names.push(name) - 1;
		known.set(name, id);
		return id;
	};
	const ids: number[] = [];
	const starts = new Uint32Array(values.length + 1);
	values.forEach((value, position) => {
		if (!value || value === MISSING_LIST) ids.push(0);
		else if (typeof value === 'string') ids.push(idOf(value));
		else for (const name of value) ids.push(idOf(name));
		starts[position + 1] = ids.length;
	});
	return { names, ids: Uint32Array.from(ids), starts };
}

function orderOf<T>(keys: T[], compare: (a: T, b: T) => number): Uint32Array {
	const sorted = [...keys.keys()].sort((a, b) => compare(keys[a]!, keys[b]!));
	const places = new Uint32Array(keys.length);
	let place = 0;
	sorted.forEach((position, n) => {
		if (n > 0 && compare(keys[sorted[n - 1]!]!, keys[position]!) !== 0) place = n;
		places[position] = place;
	});
	return places;
}
