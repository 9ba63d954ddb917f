import type { IconName } from '#lib/kit/media/icons.ts';

/** Tutorials for the kinds of challenges that the service doesn't describe. */

export type Step = string | { text: string; note?: string; picture?: string };

export type Block =
	| string
	| { title: string }
	/** Suffix of a file name in "images/seasonal-pass/info", such as "Vote_bar". */
	| { picture: string }
	| { icon: IconName }
	| { steps: Step[] }
	| { picture: string; beside: string }
	| { line: true };

const FIND = 'Cerca una serie e apri la sua scheda';

const TUTORIALS: Record<string, Block[]> = {
	review: [
		{ picture: 'Review_review' },
		'Una recensione è un’opinione approfondita su una serie.',
		'Puoi parlare della trama e di come si sviluppa, dei disegni, dei personaggi e di che cosa ne pensi tu.',
		{ title: 'Che cos’è una recensione verificata?' },
		'Una recensione inviata aspetta l’approvazione dello staff: ci vuole un po’ di tempo.',
		{ title: 'Come si scrive una recensione?' },
		{
			steps: [
				'Cerca la serie che vuoi recensire',
				{
					text: 'Nella scheda della serie scegli il riquadro “Recensioni”',
					picture: 'Review_redirect'
				},
				{
					text: 'Tocca il + in basso a destra per scrivere una nuova recensione',
					picture: 'Review_buttons'
				}
			]
		}
	],
	reviewReact: [
		'Con una reazione dici a chi ha scritto una recensione che ti è piaciuta, o che ti è stata utile.',
		{ title: 'Come si reagisce a una recensione?' },
		{
			steps: [
				FIND,
				{ text: 'Scegli il riquadro “Recensioni”', picture: 'Review_redirect' },
				'Apri la recensione di un altro utente e leggila',
				'Tocca la reazione che preferisci'
			]
		}
	],
	interest: [
		'Segui una serie per sapere subito di tutte le sue uscite, digitali e cartacee.',
		{ title: 'Come si segue una serie?' },
		'Ecco i passi per attivare l’interesse:',
		{
			steps: [
				'Cerca la serie che ti interessa',
				{ text: 'Trova “Segui” nella barra dei pulsanti', picture: 'Interest_buttons' },
				{ text: 'Toccalo per attivare l’interesse', picture: 'Interest_follow' }
			]
		}
	],
	comments: [
		{ picture: 'Comment_comment' },
		'Sono i commenti che lasci dal lettore, mentre leggi.',
		{ title: 'Come si lascia un commento?' },
		{
			steps: [
				'Cerca una serie',
				{ text: 'Apri il lettore con uno di questi pulsanti', picture: 'Comment_buttons' },
				{
					text: 'Tocca il centro della pagina, poi la nuvoletta in alto a destra, e lascia il tuo commento',
					picture: 'Comment_reader'
				}
			]
		}
	],
	recommend: [
		{ picture: 'Recommend_series' },
		'I consigli aiutano gli altri utenti a trovare qualcosa di simile da iniziare, quando hanno finito una serie.',
		{ title: 'Come si consiglia una serie simile?' },
		{
			steps: [
				'Cerca una serie che te ne fa venire in mente un’altra',
				'Vai in fondo alla scheda, alla sezione “Consigliati dagli utenti” (la vedi nell’immagine qui sopra)'
			]
		},
		'Da lì puoi fare due cose:',
		{
			picture: 'Recommend_add',
			beside: 'Consigliare una serie qualsiasi di tutto il catalogo, digitale e cartaceo'
		},
		{ picture: 'Recommend_button', beside: 'Dare ragione a un consiglio che c’è già' }
	],
	updateSettings: [
		{ picture: 'UpdateSetting_reader' },
		'Il lettore ti offre più modi di leggere.',
		'Puoi cambiare il verso di lettura, scorrere in verticale o in orizzontale e attivare effetti che rendono la lettura più realistica.',
		{ title: 'Come si cambiano le impostazioni?' },
		{
			steps: [
				'Cerca una serie',
				{ text: 'Apri il lettore con uno di questi pulsanti', picture: 'UpdateSetting_buttons' },
				'Prova tutte le impostazioni e trova quelle che fanno per te'
			]
		}
	],
	visitRankings: [
		'Nelle classifiche trovi le serie più votate, più lette e più amate dagli utenti di Vorlan.',
		{ title: 'Come si visitano le classifiche?' },
		{
			steps: [
				'Apri il menù',
				{ text: 'Nella sezione “Esplora” scegli “Classifiche”', picture: 'VisitRankings_redirect' },
				{
					text: 'Scegli una classifica e scorrila oltre le prime posizioni',
					picture: 'VisitRankings_select'
				}
			]
		}
	],
	addToCart: [
		{ icon: 'shopping_cart' },
		'Hai trovato qualcosa che ti piace? Metti la serie nel carrello e tienila d’occhio.',
		{ title: 'Come si riempie il carrello?' },
		{
			steps: [
				'Cerca una serie',
				{ text: 'Scegli “Acquista”', picture: 'AddToCart_buy' },
				{ text: 'Scegli i volumi da aggiungere', picture: 'AddToCart_select' },
				{ text: 'Tocca il simbolo del carrello in basso a sinistra', picture: 'AddToCart_buttons' }
			]
		}
	],
	vote: [
		{ title: 'A che cosa serve votare una serie?' },
		'Un voto da 1 a 10 dà alla serie un posto nella tua libreria; i voti di tutti fanno una classifica sempre aggiornata delle serie più amate.',
		{ title: 'Come si vota?' },
		{
			steps: [
				'Cerca la serie che vuoi votare',
				{ text: 'Trova “Voto” nella barra dei pulsanti', picture: 'Vote_bar' },
				{ text: 'Toccalo e scegli il tuo voto', picture: 'Vote_change' }
			]
		}
	],
	status: [
		{ title: 'A che cosa serve lo stato di lettura?' },
		'A tenere traccia dei fumetti che stai leggendo, che vuoi leggere, che hai finito, messo in pausa o abbandonato.',
		{ title: 'Come si imposta lo stato?' },
		{
			steps: [
				'Cerca la serie',
				{
					text: 'Tocca il + e aggiungi la serie alla libreria digitale o cartacea',
					picture: 'Status_bar'
				},
				{
					text: 'Lo stato diventa subito “Da leggere”: cambialo come preferisci',
					picture: 'Status_applied'
				}
			]
		}
	],
	addPaper: [
		'Nell’app puoi tenere anche la tua libreria cartacea.',
		{ title: 'Come si aggiungono i volumi cartacei?' },
		{
			steps: [
				'Cerca una serie',
				{ text: 'Nella scheda della serie scegli questo riquadro', picture: 'AddPaper_redirect' },
				'Scegli i volumi',
				{ text: 'Applica uno degli stati', picture: 'AddPaper_select' }
			]
		}
	],
	followPlaylist: [
		'Seguire una playlist arricchisce le tue letture.',
		{ title: 'Dove si trovano le playlist?' },
		'Ci arrivi in due modi.',
		{ title: 'Dalla ricerca' },
		{
			steps: [
				'Tocca la ricerca',
				{
					text: 'Passa alla scheda “Playlist”, subito sotto il campo di ricerca',
					picture: 'FollowPlaylist_select'
				}
			]
		},
		{ line: true },
		{ title: 'Dalla scheda di una serie' },
		'Non tutte le serie hanno questa sezione.',
		{
			steps: [
				'Cerca una serie',
				{
					text: 'Scorri fino in fondo, alla sezione “Playlist in cui compare”',
					picture: 'FollowPlaylist_cards'
				}
			]
		}
	],
	redeemCoupon: [
		{ title: 'Come si riscatta un coupon?' },
		{
			steps: [
				'Apri il menù',
				{ text: 'Scegli il (+) nella riga del portafoglio', picture: 'RedeemCoupon_wallet' },
				{
					text: 'Tocca “Riscatta” in alto, subito sotto il saldo',
					picture: 'RedeemCoupon_code'
				},
				'Scrivi il codice e applicalo',
				'Quando acquisti, il coupon riscattato è tra quelli che puoi usare'
			]
		},
		'Il codice si può scrivere anche direttamente al momento dell’acquisto.'
	]
};

/** Instructions for inviting a friend. Those for the friend are on a separate slide. */
export const INVITATION: Block[] = [
	{ title: 'Come si invita un amico?' },
	{
		steps: [
			{
				text: 'Vai nel menù e scorri fino in fondo, alla sezione “Codice amico”',
				picture: 'InviteFriend_redirect'
			},
			{
				text: 'Copia il codice e mandalo a chi vuoi',
				note: 'Il codice nell’immagine è solo un esempio',
				picture: 'InviteFriend_code'
			},
			'Quando il tuo amico avrà completato la registrazione, la sfida andrà avanti'
		]
	}
];

/** For example, the code "vote#1" is of the kind "vote". */
export const kindOf = (code: string) => code.split('#')[0]!;

export function tutorialOf(kind: string): Block[] | undefined {
	return Object.hasOwn(TUTORIALS, kind) ? TUTORIALS[kind] : undefined;
}
