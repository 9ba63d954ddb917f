import { getTickets } from '#lib/core/api/users.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Ticket, TicketMessage } from '#lib/core/records.ts';

export interface SentMessage extends TicketMessage {
	/** Empty for a message that was just sent. */
	_id: string;
}

/** Maximum difference in ms between the clocks of device and service. */
const SLACK_MS = 300_000;

/** The user's support tickets, latest first. */
export class TicketList extends PagedList<Ticket> {
	/** Search text for the tickets' messages. */
	search = $state('');
	/** Scroll position when a ticket was opened. */
	top = 0;
	#requestedAt = 0;

	constructor() {
		super({
			limit: 12,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => {
				if (!cursor.lastItemId) this.#requestedAt = Date.now();
				const message = this.search.trim();
				return getTickets({
					...cursor,
					sort: { field: 'createdAt', direction: 'desc' },
					filter: message ? { message } : {}
				});
			}
		});
	}

	find = (id?: string): Ticket | undefined => this.items.find(({ _id }) => _id === id);

	addMessage(ticketId: string, message: SentMessage): void {
		const ticket = this.find(ticketId);
		// If the response to an earlier attempt was lost, the list may already contain the message.
		const isHere = message._id !== '' && Number(message._id) in (ticket?.messages ?? []);
		if (ticket && !isHere) this.replace({ ...ticket, messages: [...ticket.messages, message] });
	}

	/** Reloads the list if the support team has replied after it was last loaded. */
	expectAnswer(time: string): void {
		if (Date.parse(time) > this.#requestedAt - SLACK_MS) void this.refresh();
	}
}
