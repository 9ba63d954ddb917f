/** Frequently asked questions with their answers. */
import { containsText } from '#lib/core/helpers.ts';

export interface FaqEntry {
	title: string;
	/** A category, or "top" for popular questions. */
	category: string;
	/** Label of a popular question: the translation key's part after "ctx.support.faq.type.". */
	type?: string;
	/** HTML */
	reply: string;
}

const answers: Record<string, [title: string, reply: string][]> = {
	functions: [
		[
			'Posso leggere senza connessione?',
			'Sì: nella pagina <b>Download</b> scegli una serie e scarica i capitoli che vuoi. Li ritrovi lì e nella tua libreria, sotto <b>Sul dispositivo</b>, anche in aereo o in galleria.'
		],
		[
			'Ritrovo il segno se cambio dispositivo?',
			'Sì. L’app ricorda la pagina a cui sei arrivato: accedi con lo stesso account e riprendi da lì. Se hai letto senza rete, i progressi arrivano appena torni online.'
		],
		[
			'Come cambio il modo di sfogliare le pagine?',
			'Mentre leggi tocca il centro della pagina e apri le <b>Impostazioni di lettura</b>: scegli se scorrere o sfogliare, e se vedere una pagina o due affiancate.'
		],
		[
			'Posso tenere traccia dei fumetti che ho su carta?',
			'Certo. Apri una serie, vai ai volumi in formato <b>cartaceo</b> e segna quelli che hai, che hai letto o che ti mancano.'
		],
		[
			'Come faccio a sapere quando esce un nuovo volume?',
			'Segui la serie dalla sua scheda: ti mandiamo una notifica a ogni uscita. Nel <b>Calendario</b> trovi tutte le date del mese.'
		],
		[
			'Chi è lo staffer?',
			'È un lettore che ci aiuta a tenere in ordine il catalogo: completa le schede delle serie, segnala gli errori e propone ciò che manca. Se ti va, candidati da <b>Diventa staffer</b>.'
		]
	],
	shop: [
		[
			'Cosa sono i VovUrid?',
			'Sono la moneta di Vorlan: con i VovUrid acquisti i volumi digitali del catalogo. Li trovi in pacchetti nel tuo <b>portafoglio</b>, in alto nell’app.'
		],
		[
			'Come acquisto un volume?',
			'Apri la serie, tocca il pulsante per l’acquisto e scegli i volumi. Controlla il riepilogo e conferma: li leggi subito e restano nella tua libreria.'
		],
		[
			'Posso regalare un volume?',
			'Sì. Nel riepilogo dell’acquisto scegli <b>Fai un regalo</b> e indica l’amico che lo riceverà. Fai attenzione: un regalo inviato non si può annullare.'
		],
		[
			'Cosa comprende l’abbonamento?',
			'Una raccolta di serie da leggere senza limiti, anche offline. Le riconosci dal simbolo dell’abbonamento sulla copertina.'
		],
		[
			'Se decido di disdire l’abbonamento, cosa succede ai volumi acquistati?',
			'Restano tuoi. Alla scadenza non puoi più aprire solo le serie che leggevi con l’abbonamento.'
		]
	],
	coupon: [
		[
			'Come uso un codice?',
			'Nel menù apri <b>Acquisti e coupon</b>, poi <b>Coupon</b>: scrivi il codice e riscattalo. Se è uno sconto lo applichi nel riepilogo del prossimo acquisto.'
		],
		[
			'Perché il mio coupon non vale per questo acquisto?',
			'Alcuni coupon chiedono una spesa minima, un certo numero di volumi o valgono solo per alcune serie. Controlla anche la data di scadenza.'
		],
		[
			'Come funziona il codice amico?',
			'Da <b>Codice amico</b>, nel menù, copi il tuo codice e lo condividi. Chi si registra lo inserisce e ricevete entrambi un regalo.'
		]
	],
	transactions: [
		[
			'Come chiedo un rimborso?',
			'Nel menù apri <b>Acquisti e coupon</b>, poi <b>Volumi</b>, scegli l’acquisto e tocca <b>Chiedi il rimborso</b>. Leggiamo la richiesta e ti rispondiamo via email. Per ciò che hai pagato con lo store del telefono, chiedi lì il rimborso.'
		],
		[
			'Ho pagato, ma i VovUrid non sono arrivati',
			'Di solito bastano pochi minuti. Se non li vedi ancora, non ripetere il pagamento: scrivici da <b>Segnala un problema</b> con la data e l’importo.'
		],
		[
			'Come posso disdire l’abbonamento?',
			'Nel menù apri <b>Abbonamento</b> e scegli di disdirlo. Continui a leggere fino alla fine del periodo già pagato.'
		],
		[
			'Dove trovo le ricevute?',
			'Ogni acquisto è elencato nel menù, sotto <b>Acquisti e coupon</b>, con data, importo e metodo di pagamento.'
		]
	],
	profile: [
		[
			'Ho dimenticato la password: come accedo?',
			'Nella schermata di accesso tocca <b>Password dimenticata?</b> e scrivi la tua email. Ti mandiamo un codice con cui sceglierne una nuova.'
		],
		[
			'Chi vede la mia libreria?',
			'Tutti, se il tuo profilo è pubblico. Con il profilo privato la vedono solo i tuoi amici: lo scegli in <b>Modifica profilo</b>.'
		],
		[
			'Come segnalo un commento offensivo?',
			'Tocca la bandierina accanto al commento e raccontaci perché: lo controlliamo noi, e chi lo ha scritto non saprà chi lo ha segnalato.'
		],
		[
			'Come elimino il mio account?',
			'In fondo alle <b>Impostazioni</b> trovi <b>Elimina account</b>. Prima di confermare vedi cosa perderesti, perché non si può tornare indietro.'
		]
	]
};

const questions: FaqEntry[] = Object.entries(answers).flatMap(([category, entries]) =>
	entries.map(([title, reply]) => ({ category, title, reply }))
);

const popular: [type: string, title: string][] = [
	['reading', 'Posso leggere senza connessione?'],
	['vovurid', 'Cosa sono i VovUrid?'],
	['subscription', 'Come posso disdire l’abbonamento?'],
	['account', 'Ho dimenticato la password: come accedo?'],
	['community', 'Come segnalo un commento offensivo?']
];

export const faqList: readonly FaqEntry[] = [
	...popular.map(([type, title]) => ({
		...questions.find((question) => question.title === title)!,
		category: 'top',
		type
	})),
	...questions
];

/** Excludes "top", because popular questions are also listed in their category. */
export const searchFaq = (text: string) =>
	faqList.filter(({ title, category }) => category !== 'top' && containsText(title, text));
