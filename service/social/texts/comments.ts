/** Comment on a volume, with the same placeholders as `writtenReviews`. */
interface VolumeComment {
	text: string;
	spoiler?: true;
	replies?: string[];
}

export const volumeComments: (string | VolumeComment)[] = [
	{
		text: 'Finito in un’ora. E adesso?',
		replies: ['Adesso si ricomincia da capo.', 'Adesso si soffre in compagnia.']
	},
	'{c} in questo volume è su un altro livello.',
	{
		text: 'La pagina doppia a metà. Ho fatto uno screenshot mentale.',
		replies: ['Io l’ho fissata per cinque minuti buoni.']
	},
	{ text: 'Non era pronto nessuno a quella porta aperta. NESSUNO.', spoiler: true },
	{
		text: 'Un po’ lento, ma si capisce che sta preparando qualcosa.',
		replies: ['Ti dico solo: tieniti forte.', 'A me invece è piaciuto proprio il passo lento.']
	},
	{
		text: 'Chi altro ha riletto subito l’ultimo capitolo?',
		replies: ['Presente.', 'Due volte. La seconda per controllare le facce.']
	},
	'Ho riso, poi ho smesso di ridere molto in fretta.',
	'Finalmente un po’ di spazio per {a}!',
	'I colori delle prime pagine 😍',
	{
		text: '{a} sapeva tutto dal capitolo uno, tornate a guardare cosa legge sul treno.',
		spoiler: true
	},
	'Volume di passaggio, però che bei dialoghi.',
	{
		text: 'Qualcuno mi spiega la battuta del pesce?',
		replies: [
			'È un gioco di parole con il cognome del vicino, capitolo 2.',
			'Ah ECCO. Ci ridevo senza averla capita.'
		]
	},
	'Letto sul balcone al tramonto. Consiglio la combinazione.',
	{
		text: 'Ma il cane sta bene? Ditemi solo questo.',
		replies: ['Sta bene. Mangia, perfino.', 'Grazie, ora posso girare pagina.']
	},
	'Il cane sta bene (per chi se lo chiede).',
	{
		text: 'Il migliore finora, e non di poco.',
		replies: ['E dicono che il prossimo sia ancora meglio.']
	},
	{
		text: 'Il fratello NON è il fratello. Lo dico da tre volumi.',
		spoiler: true,
		replies: [
			'Allora non sono la sola persona ad averlo notato!',
			'La voglia sul polso. Guardate il polso.'
		]
	},
	'Ok, adesso capisco perché me lo consigliavate tutti.',
	'Le espressioni di {c} quando assaggia la minestra ahahah',
	{
		text: 'Mi aspettavo di più dallo scontro, ma il dopo è bellissimo.',
		replies: ['Il dopo è tutto. Quella panchina.']
	},
	'Ho dovuto fermarmi a metà e fare due passi in corridoio.',
	'Si vede che chi disegna si sta divertendo un mondo.',
	'Le note in fondo valgono da sole il prezzo.',
	'Una sola domanda: PERCHÉ',
	'Perfetto per ricominciare dopo una pausa, riassume senza annoiare.',
	{
		text: 'La lettera bruciata era una copia. Si vede il sigillo intero due pagine dopo.',
		spoiler: true
	},
	{
		text: 'Mia moglie mi ha chiesto perché stavo urlando a un telefono.',
		replies: ['Falle leggere il primo volume e urlate in due.']
	},
	'A {a} questa non la perdono. Voi fate come volete.',
	'Bellissimo il cambio di stagione tra un capitolo e l’altro.',
	{
		text: 'Letto con mio figlio, abbiamo fatto le voci. Lui fa {c} meglio di me.',
		replies: ['Che bello! Noi ci litighiamo sempre la parte.']
	},
	'Un applauso a chi ha fatto le onomatopee.',
	'Non succede niente per venti pagine e non vorresti che finissero.',
	{
		text: 'Ho perso la fermata. Di nuovo.',
		replies: ['Capolinea anche per me, ieri.', 'Ci vediamo al capolinea, allora.']
	},
	{
		text: 'Sono al terzo capitolo, tappatemi gli occhi.',
		replies: ['Scappa da questi commenti, subito!']
	},
	'Che fatica aspettare il prossimo dopo un finale così.',
	'Il mio volume preferito, e non so dire perché.'
];

/** Comments on series, each with an emoji for the mood. */
export const serieComments: { emoji: string; text: string }[] = [
	{
		emoji: 'love',
		text: 'Ho iniziato a leggerlo durante un trasloco, seduto sugli scatoloni, e adesso quella casa vuota per me è legata a {c}. Certe storie arrivano quando servono. Questa è arrivata con il martello in mano e mi ha aiutato a montare il letto.'
	},
	{
		emoji: 'funny',
		text: 'Non so cosa mi aspettassi, ma di sicuro non una riunione di condominio lunga un capitolo intero. E non mi aspettavo di voler sapere come andava a finire la questione del portone. Adesso ho delle opinioni sul portone.'
	},
	{
		emoji: 'sad',
		text: 'Nessuno mi aveva avvertito che dietro quei disegni tondi e simpatici ci fosse una storia così. Bellissima, eh. Ma la prossima volta che qualcuno mi dice «è leggero, ti distrae» chiedo una garanzia scritta.'
	},
	{
		emoji: 'like',
		text: 'Quello che apprezzo di più è che i personaggi invecchiano. {a} all’inizio non sa cucinare, cinque volumi dopo fa una frittata decente. Sembra una sciocchezza e invece è il motivo per cui ci credo.'
	},
	{
		emoji: 'hate',
		text: 'Volevo amarlo, giuro. Ha tutto quello che mi piace: il mare, i segreti, gente con i baffi. Però ogni volta che la tensione sale arriva un ricordo di tre capitoli. A un certo punto ho cominciato a ricordare anch’io: ricordavo di avere altro da leggere.'
	},
	{
		emoji: 'neutral',
		text: 'Lo consiglio a chi si annoia con le storie troppo ordinate. Qui le cose capitano quando capitano, qualcuno se ne va senza salutare e non torna più, e dopo un po’ ti accorgi che somiglia parecchio alla vita.'
	},
	{
		emoji: 'love',
		text: 'Tre parole: la scena del tetto. Non aggiungo altro perché metà di voi deve ancora arrivarci e l’altra metà sta già annuendo con gli occhi lucidi. Ci vediamo dall’altra parte, portate qualcosa di caldo da bere.'
	},
	{
		emoji: 'like',
		text: 'Ottima sorpresa tra i titoli dell’abbonamento. Parte come una storia qualunque e poi si prende il suo spazio con molta calma, come un gatto sul divano. Alla fine del secondo volume il divano era suo.'
	},
	{
		emoji: 'funny',
		text: '{c} è la prova che si può salvare una città e perdere comunque le chiavi di casa. Mi ci riconosco, tranne che per la parte della città. Una lettura che mi mette di buonumore ogni singola volta.'
	},
	{
		emoji: 'sad',
		text: 'L’ho finito ieri e ho ancora addosso quella strana malinconia di quando finisce l’estate. Non succede niente di terribile, nessuno muore, eppure ho chiuso l’ultimo capitolo e sono rimasto a guardare il muro per un po’.'
	},
	{
		emoji: 'neutral',
		text: 'Non è per tutti e non cerca di esserlo. Servono attenzione e un pizzico di fiducia nei primi capitoli. Se dopo il volume 2 non vi ha preso lasciate perdere senza sensi di colpa, ma dategli almeno quelli.'
	},
	{
		emoji: 'like',
		text: 'Sono una lettrice pigra, lo ammetto: se devo tornare indietro a controllare un nome di solito mollo. Qui sono tornata indietro sette volte, e tutte e sette con piacere. Fate voi i conti.'
	},
	{
		emoji: 'love',
		text: 'Mio marito mi ha regalato il primo volume per sbaglio, pensando fosse un’altra serie. Il più bell’errore dopo quello di aver accettato il primo appuntamento. Adesso lo leggiamo insieme la domenica.'
	},
	{
		emoji: 'hate',
		text: 'Mi spiace per {a}, che meritava una storia migliore. Ogni volta che sta per diventare interessante la scena cambia e torniamo da {c} a guardare il tramonto. Quanti tramonti ci sono in questa città? Ne ho contati nove.'
	},
	{
		emoji: 'funny',
		text: 'La cosa più realistica di tutta la serie è che nessuno ha mai il resto giusto. Per il resto ci sono spade parlanti, e anche loro si lamentano dei prezzi. Scritto da qualcuno che fa la spesa, si vede.'
	},
	{
		emoji: 'like',
		text: 'Disegno pulito, storia chiara, un finale di volume che ti fa dire «ancora uno». Non cerco altro quando torno dal lavoro alle otto con la testa piena di numeri. Promosso, e già segnato il prossimo.'
	},
	{
		emoji: 'sad',
		text: 'Ho perso mio nonno quest’inverno e per caso ho letto proprio adesso il capitolo della bottega. Non so chi l’abbia scritto né cosa gli sia successo, ma grazie. Mi ha fatto compagnia come poche altre cose.'
	},
	{
		emoji: 'love',
		text: 'Di solito salto le pagine di ringraziamento in fondo ai volumi. Qui le leggo tutte, perché chi disegna racconta cosa ha mangiato mentre lavorava a ogni capitolo. Ormai so che i capitoli migliori nascono con la polenta.'
	}
];
