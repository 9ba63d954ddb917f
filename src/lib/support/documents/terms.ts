/** Terms of sale and use. Company data in square brackets must be filled in. */
import { company } from '#lib/core/company.ts';

export interface Article {
	title: string;
	/** HTML */
	body: string;
	/** The article in one sentence of plain language. */
	summary: string;
	/** Anchor for links to the article. */
	id?: string;
}

const site = `<a href="${company.site}">${company.site}</a>`;

export const articles: readonly Article[] = [
	{
		title: 'Titolare del sito e premesse',
		body: `Le presenti condizioni regolano la vendita e l’uso dei servizi offerti su ${site}, nel rispetto del Codice del consumo (D.Lgs. 206/2005) e delle norme sul commercio elettronico (D.Lgs. 70/2003). Il contratto è concluso con [ragione sociale], con sede legale in [indirizzo], iscritta al registro delle imprese di [città] al n. [numero], partita IVA [numero], PEC [indirizzo PEC], email ${company.infoEmail} (di seguito la <b>“Società”</b>). Chi si registra o acquista è di seguito l’<b>“Utente”</b>; l’insieme delle pagine di ${site} e dell’app Vorlan è di seguito il <b>“Sito”</b>.`,
		summary: 'chi siamo, quali leggi seguiamo e come chiamiamo le cose in queste pagine.'
	},
	{
		title: 'Oggetto del contratto',
		body: `<p>La Società vende l’accesso a una biblioteca online di fumetti digitali. L’Utente può:</p><ul><li>acquistare una singola opera, che resta nella sua libreria;</li><li>abbonarsi, per un mese o per un anno, a una selezione di opere.</li></ul>`,
		summary: 'puoi acquistare le singole opere oppure abbonarti.'
	},
	{
		title: 'Prezzi',
		body: `<p>I prezzi sono indicati con l’IVA inclusa. Una variazione successiva non cambia mai un prezzo già pagato; per gli abbonamenti vale solo dalle rate successive alla sua comunicazione.</p><p>Fanno eccezione i prezzi frutto di un errore evidente: in tal caso la Società avvisa l’Utente, che può confermare l’acquisto al prezzo corretto o annullarlo.</p>`,
		summary: 'il prezzo che vedi comprende l’IVA e non cambia dopo l’acquisto.'
	},
	{
		title: 'Come si acquista',
		body: `<p>L’Utente può:</p><ul><li>sottoscrivere un abbonamento, accettare queste condizioni e l’informativa sulla privacy, e pagare;</li><li>mettere un’opera nel carrello, accettare le stesse condizioni, e pagare.</li></ul><p>Il pagamento avviene subito oppure, per gli abbonamenti, a rate mensili o annuali. Vale come proposta di acquisto: il contratto è concluso quando l’Utente riceve l’email di conferma. Per qualsiasi problema può scrivere a ${company.infoEmail}.</p><p>L’Utente controlla i propri dati prima di confermare e segnala subito eventuali errori. I contratti sono conservati in formato <i>elettronico</i> e consultabili tra le sue transazioni.</p>`,
		summary: 'scegli, accetti le condizioni, paghi e ricevi la conferma via email.'
	},
	{
		title: 'Condizioni di vendita e di uso del Sito',
		body: `<p>Chi acquista accetta queste condizioni. Nessun contratto si conclude in presenza di errori evidenti nella descrizione o nel prezzo: la Società può verificare il prezzo prima di dare accesso all’opera e l’Utente può annullare l’ordine.</p><p>L’Utente risponde dell’uso improprio che fa del Sito e tiene indenne la Società dalle sue conseguenze. I servizi sono conformi alle leggi in vigore in Italia.</p>`,
		summary: 'acquistando accetti queste regole e usi il Sito in modo corretto.'
	},
	{
		title: 'Creazione dell’account Vorlan',
		body: `<p>Per acquistare serve un account, protetto da una password. All’account sono legati l’email, il metodo di pagamento e i codici delle transazioni.</p><p>L’Utente tiene riservate le proprie credenziali, custodisce i propri dispositivi e risponde delle attività svolte con il suo account. Le opere adatte ai bambini sono indicate come tali; i minori usano il Sito sotto la guida di un genitore.</p><p>La Società può rifiutare un abbonamento, sospendere un account o annullare un ordine quando queste condizioni non sono rispettate.</p>`,
		summary: 'l’account è tuo: custodisci la password e non condividerla.'
	},
	{
		title: 'Acquisto e uso dei VovUrid',
		body: `<p>I VovUrid sono la moneta con cui si acquistano le opere sul Sito. Stanno nel portafoglio dell’Utente e 100 VovUrid valgono 1 euro. Si ottengono:</p><ul><li>acquistando un pacchetto oppure, solo sul web, la quantità scelta con il cursore;</li><li>riscattando una carta regalo;</li><li>con i bonus delle promozioni.</li></ul><p>Sul sito web si paga con carta o PayPal; nell’app solo attraverso lo store del dispositivo (Google Play o App Store), dove è previsto. I bonus possono cambiare secondo la piattaforma e il periodo.</p>`,
		summary: '100 VovUrid valgono 1 euro: li acquisti, li riscatti o li ricevi in regalo.'
	},
	{
		id: 'refund',
		title: 'Rimborso dei VovUrid',
		body: `<p>L’Utente consumatore può chiedere il rimborso in euro dei VovUrid acquistati e non ancora spesi, entro 14 giorni dall’acquisto, scrivendo a ${company.infoEmail}. I VovUrid ricevuti in regalo o come bonus non sono rimborsabili.</p>`,
		summary: 'hai 14 giorni per farti rimborsare i VovUrid che non hai speso.'
	},
	{
		title: 'Recensioni e commenti degli Utenti registrati',
		body: `<p>Gli Utenti registrati possono pubblicare recensioni, commenti e discussioni sulle opere. Sono vietati i contenuti illeciti, offensivi, discriminatori o pornografici, le minacce, la pubblicità, i dati personali altrui e ogni testo o immagine di cui non si hanno i diritti.</p><p>La Società può rimuovere o modificare i contenuti pubblicati, senza avere l’obbligo di sorvegliarli.</p>`,
		summary: 'di’ pure la tua, con rispetto per gli altri lettori e per chi crea.'
	},
	{
		title: 'Diritto di recesso',
		body: `<p>Il recesso non spetta a chi acquista per la propria attività professionale. L’Utente consumatore può recedere entro 14 giorni dall’acquisto, senza dare spiegazioni, a meno che non abbia già finito di leggere un capitolo dell’opera. Per gli abbonamenti e i contenuti digitali l’Utente accetta, ai sensi dell’art. 59 del Codice del consumo, di perdere il diritto di recesso una volta iniziato l’uso.</p><p>L’abbonamento si rinnova da solo ogni mese o ogni anno. Si disdice in qualsiasi momento con il pulsante apposito della sua pagina o scrivendo a ${company.infoEmail}; l’accesso continua fino alla fine del periodo già pagato.</p>`,
		summary:
			'hai 14 giorni per ripensarci, se non hai ancora finito un capitolo; l’abbonamento lo disdici quando vuoi.'
	},
	{
		title: 'Obblighi della Società',
		body: `<p>La Società si impegna a fornire il servizio con continuità e cura. Non risponde dei danni dovuti a un uso scorretto del Sito, dei servizi di terzi e delle loro garanzie, né del blocco dell’accesso seguito a una violazione di queste condizioni.</p><p>Non risponde inoltre dei ritardi e delle interruzioni dovuti a cause di forza maggiore (a titolo di esempio: calamità naturali, incendi, guerre, scioperi, epidemie, provvedimenti delle autorità, interruzioni dell’energia elettrica o delle reti, attacchi informatici).</p>`,
		summary: 'facciamo del nostro meglio perché Vorlan funzioni sempre.'
	},
	{
		title: 'Obblighi dell’Utente',
		body: `<p>L’Utente fornisce dati veri al momento della registrazione, tiene riservati l’account e la password e avvisa subito la Società se altri ne vengono a conoscenza. Non diffonde i contenuti del servizio, non invia messaggi indesiderati e non usa il Sito per scopi illeciti.</p><p>Chi viola questi obblighi tiene indenne la Società e risarcisce i danni causati.</p>`,
		summary: 'dati veri, password al sicuro e nessuna copia delle opere in giro.'
	},
	{
		title: 'Privacy',
		body: `<p>I dati personali sono trattati secondo l’informativa sulla privacy, che si trova in fondo alla pagina iniziale del sito web.</p>`,
		summary: 'come trattiamo i tuoi dati lo spiega l’informativa sulla privacy.'
	},
	{
		title: 'Lingua, legge applicabile e controversie',
		body: `<p>Il contratto è in lingua italiana ed è regolato dalla legge italiana. Per le controversie con un consumatore è competente il giudice del suo luogo di residenza o domicilio; negli altri casi il foro di [città].</p><p>Per risolvere una controversia online la Commissione europea mette a disposizione informazioni e contatti su <a href="https://consumer-redress.ec.europa.eu">https://consumer-redress.ec.europa.eu</a>.</p>`,
		summary: 'vale la legge italiana, e il giudice è quello di casa tua.'
	},
	{
		title: 'Link a siti esterni',
		body: `<p>Il Sito può contenere link a siti di terzi, forniti solo a scopo informativo. La Società non risponde dei loro contenuti né di come trattano i dati.</p>`,
		summary: 'fuori da Vorlan valgono le regole degli altri siti.'
	},
	{
		title: 'Durata e modifiche delle condizioni',
		body: `<p>Queste condizioni valgono finché non sono modificate. Le modifiche hanno effetto dalla pubblicazione sul Sito e si applicano ai nuovi abbonamenti o, per quelli in corso, dal rinnovo successivo.</p>`,
		summary: 'se cambiamo queste regole, le nuove valgono dal rinnovo successivo.'
	},
	{
		title: 'Diritti d’autore e banche dati',
		body: `<p>Le opere, i testi, le immagini e la struttura del Sito appartengono alla Società, agli autori e agli editori. È vietato estrarne o riutilizzarne anche solo una parte senza il consenso scritto di chi ne ha i diritti.</p>`,
		summary: 'i fumetti sono di chi li crea: non si copiano.'
	},
	{
		title: 'Marchi',
		body: `<p>La grafica, i loghi e i marchi presenti sul Sito appartengono ai rispettivi titolari e non possono essere usati senza il loro consenso scritto.</p>`,
		summary: 'anche loghi e marchi hanno un proprietario.'
	},
	{
		title: 'Licenza e condizioni di uso',
		body: `<p>L’Utente riceve una licenza personale e non trasferibile per leggere le opere. Non può rivenderle, cederle né usarle a scopi commerciali. I diritti non concessi in modo espresso restano alla Società o a chi li ha concessi. Non è permesso mostrare il Sito dentro le pagine di altri siti.</p>`,
		summary: 'le opere sono per la tua lettura personale.'
	},
	{
		title: 'Disposizioni finali',
		body: `<p>Se una clausola risulta nulla, le altre restano valide. In caso di violazione di queste condizioni la Società può sospendere l’accesso o l’abbonamento senza preavviso, senza rimborso né risarcimento.</p>`,
		summary: 'chi non rispetta le regole può perdere l’accesso.'
	},
	{
		title: 'Comunicazioni e reclami',
		body: `<p>Ogni comunicazione e ogni reclamo vanno inviati a ${company.infoEmail}.</p>`,
		summary: 'per qualsiasi cosa, scrivici.'
	}
];
