import { STATUS_MARKS } from './card-facts.ts';
import type { LibraryUserData, ReadingStatus, SerieStatus } from '#lib/core/records.ts';

/** Labels of the publication status. */
export const serieStatusLabels: Record<SerieStatus, string> = {
	ongoing: 'In corso',
	announced: 'Annunciata',
	not_in_italy: 'Non in Italia',
	not_available: 'Non disponibile',
	ended: 'Conclusa',
	hiatus: 'In pausa',
	dropped: 'Interrotta'
};

export const READING_STATUSES = Object.keys(STATUS_MARKS) as ReadingStatus[];

export const readingStatusLabel = (status: ReadingStatus) => `common.reading_status.${status}`;

/** Missing and unknown values count as "planToRead". */
export const readingStatusOf = ({ status }: LibraryUserData): ReadingStatus =>
	status && READING_STATUSES.includes(status) ? status : 'planToRead';
