import type { Ticket } from '#lib/core/records.ts';

/** The colours of the badges; a status that the app doesn't know has none. */
export const STATUS_LOOKS: Partial<Record<string, string>> = {
	open: 'bg-[#cb963f] text-on-light',
	working: 'bg-[#008547] text-white',
	closed: 'bg-[#6d6d6d]'
};

/** What users and the support call it by. */
export const ticketNumber = ({ _id }: Pick<Ticket, '_id'>) => `#${_id.slice(-4)}`;
