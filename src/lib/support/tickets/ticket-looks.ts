import type { Ticket } from '#lib/core/records.ts';

/** Colours of the status badges. Unknown statuses have no colour. */
export const STATUS_LOOKS: Partial<Record<string, string>> = {
	open: 'bg-[#cb963f] text-on-light',
	working: 'bg-[#008547] text-white',
	closed: 'bg-[#6d6d6d]'
};

/** Short ID by which users and the support team refer to a ticket. */
export const ticketNumber = ({ _id }: Pick<Ticket, '_id'>) => `#${_id.slice(-4)}`;
