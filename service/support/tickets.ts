import { bodyOf, currentUser, filterOf, paramsOf, requireText, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { sortedPage } from '../pagination.ts';
import { notify, record } from '../social/people.ts';
import { newId, type State } from '../state.ts';
import type { Ticket } from './model.ts';

const replies: Record<string, string> = {
	be_feedback:
		'Grazie mille per averci scritto! Abbiamo girato il tuo suggerimento a chi lavora sull’app: se diventa realtà, una parte del merito è tua.',
	be_bug:
		'Ciao! Grazie della segnalazione, siamo riusciti a riprodurre il problema. La correzione arriverà con il prossimo aggiornamento; nel frattempo prova a chiudere e riaprire l’app.',
	be_missing_content:
		'Ciao! Hai ragione, manca. Lo stiamo aggiungendo alla scheda: dagli un’occhiata tra un paio di giorni.',
	be_transactions:
		'Ciao! Abbiamo controllato il pagamento e risulta tutto in ordine. Se qualcosa non torna, scrivici qui il numero della transazione.'
};

const slots = ['one', 'two', 'three'] as const;
const longest = 5000;

/** Delay of the support's automatic replies, in ms. */
const replyDelay = 20_000;

interface Message {
	email: string;
	title: string;
	text: string;
	files: Partial<Record<(typeof slots)[number], string>>;
}

function readFiles(files: Message['files'] = {}) {
	const [one = '', two = '', three = ''] = slots.map((slot) => {
		const address = files[slot] ?? '';
		return address && !/^https?:\/\//.test(address) ? fail(400, 'BAD_REQUEST.FILES') : address;
	});
	return { one, two, three };
}

const soon = () => new Date(now().getTime() + replyDelay).toISOString();

function reply(state: State, ticket: Ticket): void {
	const again = ticket.messages.some(({ entityKind }) => entityKind !== 'user');
	const text = again
		? 'Ricevuto, grazie! Ti aggiorniamo appena abbiamo novità.'
		: (replies[ticket.kind] ?? 'Ciao! Ti rispondiamo al più presto.');
	const files = { one: '', two: '', three: '' };
	ticket.messages.push({ entityKind: 'support', entityId: '', text, files });
	ticket.status = 'working';
	ticket.replyAt = undefined;
	const title = `Ticket #${ticket._id.slice(-4)}`;
	notify(state, ticket.userId, 'ticket', title, 'L’assistenza ti ha risposto.');
}

export const ticketRoutes: Routes = (app, state) => {
	app.addHook('onRequest', async () => {
		for (const ticket of state.tickets) {
			if (ticket.replyAt && Date.parse(ticket.replyAt) <= now().getTime()) reply(state, ticket);
		}
	});

	app.post(`${main}/tickets/create`, (request) => {
		const user = currentUser(request);
		const {
			kind = '',
			message,
			content
		} = bodyOf<{
			kind: string;
			message: Partial<Message>;
			content: unknown;
		}>(request);
		if (!Object.hasOwn(replies, kind)) fail(400, 'BAD_REQUEST.KIND');
		const { title = '', email = user?.email } = message ?? {};
		const text = requireText(message?.text, 'text');
		if (text.length > longest || !/^\S+@\S+\.\S+$/.test(email ?? '')) {
			fail(400, 'BAD_REQUEST.MESSAGE');
		}
		const entityId = user?._id ?? '';
		const files = readFiles(message?.files);
		const ticket: Ticket = {
			_id: newId(state),
			userId: entityId,
			kind,
			status: 'open',
			createdAt: now().toISOString(),
			messages: [{ entityKind: 'user', entityId, text, title, email, files }],
			content,
			replyAt: user && soon()
		};
		state.tickets.push(ticket);
		if (user) {
			const info = JSON.stringify({ ticketTitle: title || text });
			record(state, user._id, 'ticket', { ticket: `#${ticket._id.slice(-4)}`, info });
		}
		return { _id: ticket._id };
	});

	app.post(`${main}/tickets`, (request) => {
		const user = currentUser(request);
		const wanted = filterOf<{ message: string }>(request).message?.toLowerCase() ?? '';
		const own = state.tickets
			.filter(
				(one) =>
					user &&
					one.userId === user._id &&
					one.messages.some(({ text }) => text.toLowerCase().includes(wanted))
			)
			.map(({ replyAt: _, ...ticket }) => ticket);
		const newest = { field: 'createdAt', direction: 'desc' };
		return sortedPage(request, own, { createdAt: 'createdAt' }, newest, 12);
	});

	app.post(`${main}/tickets/:id/messages`, (request) => {
		const user = requireUser(request);
		const ticket =
			state.tickets.find((one) => one._id === paramsOf(request).id && one.userId === user._id) ??
			fail(404, 'TICKET_ERROR.TICKET_NOT_FOUND');
		if (ticket.status === 'closed') fail(409, 'TICKET_ERROR.TICKET_CLOSED');
		const { text = '', files } = bodyOf<{ message: Message }>(request).message ?? {};
		const pictures = readFiles(files);
		if (typeof text !== 'string' || text.length > longest) fail(400, 'BAD_REQUEST.TEXT');
		if (!text.trim() && !pictures.one) fail(400, 'BAD_REQUEST.TEXT');
		ticket.messages.push({ entityKind: 'user', entityId: user._id, text, files: pictures });
		ticket.status = 'open';
		ticket.replyAt = soon();
	});
};
