import { get } from 'svelte/store';
import type { ApiResult } from '#lib/core/api/request.ts';
import { createTicket } from '#lib/core/api/shop.ts';
import { getTickets } from '#lib/core/api/users.ts';
import { createOnce } from '#lib/core/saving/create-once.ts';
import { logged } from '#lib/core/stores.ts';

type Content = Parameters<typeof createTicket>[0];

/**
 * Creates a support ticket, and no second one when the response was lost. Guests have no list of their
 * tickets in which the first one could be found.
 */
export async function openTicket(content: Content): Promise<ApiResult> {
	if (!get(logged)) return createTicket(content);
	return createOnce('ticket', content.kind, JSON.stringify(content), {
		list: ({ direction, ...cursor }) =>
			getTickets({ ...cursor, sort: { field: 'createdAt', direction } }),
		prepare: async () => content,
		save: createTicket,
		isIt: ({ kind, messages }, { text }) =>
			kind === content.kind && messages[0]?.text.trim() === text.trim()
	});
}
