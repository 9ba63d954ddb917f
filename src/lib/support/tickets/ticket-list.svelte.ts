import { getTickets } from '#lib/core/api/users.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Ticket, TicketMessage } from '#lib/core/records.ts';

export interface SentMessage extends TicketMessage {
	/** Undefined for a message that was just sent. */
	_id: string;
}

/** Maximum difference in ms between the clocks of device and service. */
const SLACK_MS = 300_000;

/** The user's support tickets, latest first. */
export class TicketList extends PagedList<Ticket> {
	/** Of the messages in them. */
	search = $state('');
	/** How far down it was when a ticket was opened. */
	top = 0;
	#requestedAt = 0;

	constructor() {
		super({
			limit: 12,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => {
				if (!cursor.lastItemId) this.#requestedAt = Date.now();
				return getTickets({
					...cursor,
					sort: { field: 'createdAt', direction: 'desc' },
					filter: this.search ? { message: this.search } : {}
				});
			}
		});
	}

	find = (id?: string): Ticket | undefined => this.items.find(({ _id }) => _id === id);

	addMessage(ticketId: string, message: SentMessage): void {
		const ticket = this.find(ticketId);
		// One whose first answer was lost may have come with the list.
		const isHere = message._id !== '' && Number(message._id) in (ticket?.messages ?? []);
		if (ticket && !isHere) this.replace({ ...ticket, messages: [...ticket.messages, message] });
	}

	/** The support has answered at this time: an earlier answer has come with the list. */
	expectAnswer(time: string): void {
		if (Date.parse(time) > this.#requestedAt - SLACK_MS) void this.refresh();
	}
}
