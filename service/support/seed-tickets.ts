import { daysFromNow } from '../clock.ts';
import { findUser, idOf, type State } from '../state.ts';
import type { Ticket } from './model.ts';

const talks: [days: number, kind: string, status: Ticket['status'], ...messages: string[]][] = [
	[
		-2,
		'be_bug',
		'working',
		'Ciao! Quando giro il telefono mentre leggo, a volte la pagina torna a quella di prima. Succede solo con la doppia pagina.',
		'Ciao! Grazie, è una descrizione perfetta. Siamo riusciti a vederlo anche noi: la correzione arriva con il prossimo aggiornamento.',
		'Gentilissimi, grazie! Intanto leggo in verticale.',
		'Ottima idea, così si leggono anche i tram. Ti scriviamo appena è pronto.'
	],
	[
		-1,
		'be_missing_content',
		'open',
		'Nella scheda di «Lettere a una balena» manca la copertina del volume 3. Ce l’ho qui sullo scaffale, se serve una foto la faccio volentieri.'
	],
	[
		-48,
		'be_transactions',
		'closed',
		'Ho pagato una ricarica ma i VovUrid non si vedono.',
		'Ciao! Il pagamento si era fermato a metà e la banca lo ha annullato: non ti è stato addebitato nulla. Puoi riprovare quando vuoi.',
		'Perfetto, ora è andato. Grazie!'
	],
	[
		-95,
		'be_feedback',
		'closed',
		'Sarebbe bello poter ordinare la libreria per umore. Scherzo. Però per data di lettura sì!',
		'Ci piacciono entrambe. La seconda è già nella lista delle cose da fare.'
	]
];

export function seedTickets(state: State): void {
	const reader = findUser(state, 'lettore')!._id;
	for (const [days, kind, status, ...messages] of talks) {
		state.tickets.push({
			_id: idOf(`ticket ${days}`),
			userId: reader,
			kind,
			status,
			createdAt: daysFromNow(days),
			messages: messages.map((text, index) => ({
				entityKind: index % 2 ? 'support' : 'user',
				entityId: index % 2 ? '' : reader,
				text,
				files: { one: '', two: '', three: '' }
			}))
		});
	}
}
