import { daysFromNow } from '../clock.ts';
import { findUser, idOf, type State } from '../state.ts';
import type { Ticket } from './model.ts';

type Message = string | { text: string; picture: string };

/** Demo tickets; their messages alternate between the user and the support. */
const talks: [days: number, kind: string, status: Ticket['status'], ...messages: Message[]][] = [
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
		{
			text: 'Nella scheda di «Lettere a una balena» manca la copertina del volume 3. Ce l’ho qui sullo scaffale: ecco la foto.',
			picture: '/images/covers/lettere-a-una-balena/3.webp'
		}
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
	],
	[
		-120,
		'be_bug',
		'closed',
		{
			text: 'La copertina di «Nonna Dinamite» si vede, ma il titolo le finisce sopra. Guardate.',
			picture: '/images/banners/nonna-dinamite.webp'
		},
		'Bella foto, grazie! Succedeva con il testo ingrandito: ora il titolo va a capo da solo.',
		'Confermo, adesso Armida respira.'
	],
	[
		-150,
		'be_missing_content',
		'closed',
		'Di «Kitsune & Associati» vedo il volume 4 ma non il 3. Non è che l’ha preso la volpe?',
		'Controllato: la volpe è innocente. Era un nostro errore, il volume 3 è al suo posto.'
	],
	[
		-190,
		'be_transactions',
		'closed',
		'Ho regalato un volume a un amico ma non gli è arrivata la notifica. Il regalo c’è?',
		'Ciao! Il regalo è nella sua libreria. Le notifiche gli arrivano solo se le ha accese nelle impostazioni.'
	],
	[
		-230,
		'be_feedback',
		'closed',
		'Il tema scuro è bellissimo. Leggo a letto e nessuno protesta più.',
		'Grazie! Lo diremo a chi ha scelto quel viola: ci ha messo tre settimane.'
	],
	[
		-260,
		'be_bug',
		'closed',
		'Se metto in pausa una serie, resta in «Continua a leggere» fino al riavvio.',
		'Grazie della segnalazione, l’abbiamo corretto.'
	],
	[
		-300,
		'be_transactions',
		'closed',
		'Mi serve la ricevuta di un acquisto di due anni fa. Si può?',
		'Certo: le trovi tutte nella pagina della serie, sotto «Ricevute».'
	],
	[
		-340,
		'be_missing_content',
		'closed',
		'Potreste aggiungere l’anno di uscita di «Il campanile storto»? Ho una scommessa in corso.',
		'Aggiunto. Speriamo che tu abbia vinto.',
		'Ho perso. Ma grazie.'
	],
	[
		-390,
		'be_feedback',
		'closed',
		'Si potrebbe leggere in orizzontale anche sul tablet piccolo?',
		'Si può da oggi: basta girarlo.'
	],
	[
		-420,
		'be_bug',
		'closed',
		'Ho cambiato telefono e mancano i segni sui miei volumi di carta.',
		'Erano rimasti sul telefono vecchio. Li abbiamo recuperati: apri di nuovo la libreria.'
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
			messages: messages.map((message, index) => {
				const { text, picture } =
					typeof message === 'string' ? { text: message, picture: '' } : message;
				return {
					entityKind: index % 2 ? 'support' : 'user',
					entityId: index % 2 ? '' : reader,
					text,
					files: { one: picture, two: '', three: '' }
				};
			})
		});
	}
}
