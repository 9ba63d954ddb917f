import { containsText } from '#lib/core/helpers.ts';
import type { Adaptation, Sort } from '#lib/core/records.ts';

export interface AdaptationChoice {
	/** Search text for the title. */
	text: string;
	/** An empty list selects all types. */
	types: readonly Adaptation['type'][];
	direction: Sort['direction'];
}

export function chooseAdaptations(
	adaptations: readonly Adaptation[],
	{ text, types, direction }: AdaptationChoice
): Adaptation[] {
	const sign = direction === 'desc' ? -1 : 1;
	return adaptations
		.filter(({ type }) => types.length === 0 || types.includes(type))
		.filter(({ title }) => containsText(title, text))
		.sort((one, other) => sign * one.title.localeCompare(other.title));
}
