export interface Ticket {
	_id: string;
	/** Empty for a ticket sent by a guest. */
	userId: string;
	kind: string;
	status: 'open' | 'working' | 'closed';
	createdAt: string;
	messages: {
		entityKind: string;
		entityId: string;
		text: string;
		title?: string;
		email?: string;
		files: { one: string; two: string; three: string };
	}[];
	content?: unknown;
	/** Time of the support's automatic reply to the last message. */
	replyAt?: string;
}

export class SupportRecords {
	tickets: Ticket[] = [];
}
