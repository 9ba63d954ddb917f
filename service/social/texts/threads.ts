/** Reply to a demo post. Placeholders such as `{s}` are explained at `writtenReviews`. */
interface WrittenReply {
	text: string;
	/** Index of the earlier reply to which this one responds. */
	to?: number;
	spoiler?: boolean;
}

export interface WrittenThread {
	title: string;
	text: string;
	tags: string[];
	spoiler?: boolean;
	replies: (string | WrittenReply)[];
}

export const tagColors: Record<string, string> = {
	Domanda: '#4F9BD0',
	Consigli: '#1FB573',
	Teorie: '#8F7CF6',
	Spoiler: '#FA4645',
	Novità: '#FEBB4F',
	'Fan art': '#E0679B',
	Collezione: '#C98A4B',
	Chiacchiere: '#7A86A8'
};

export const generalThreads: WrittenThread[] = [
	{
		title: 'Che state leggendo questa settimana?',
		text: 'Come ogni lunedì: un titolo, una riga, niente spoiler. Comincio io: {s}, e non sto dormendo abbastanza.',
		tags: ['Chiacchiere'],
		replies: [
			'{o}, rilettura. Piango negli stessi punti, almeno sono coerente.',
			'Bollette. Trama prevedibile ma molta tensione.',
			{ text: 'Il finale però ti lascia senza niente.', to: 1 },
			'Ho appena iniziato {s} anch’io! Capitolo 4, nessuno dica nulla.',
			'Tre serie insieme e confondo i personaggi. Aiuto.'
		]
	},
	{
		title: 'Cerco una storia che finisca BENE',
		text: 'Ho avuto un mese complicato. Non voglio morti, tradimenti, cani tristi. Voglio persone che si vogliono bene e magari una torta.',
		tags: ['Consigli', 'Domanda'],
		replies: [
			'{s}. Fidati. C’è anche la torta.',
			'Ti abbraccio. {o}, dal primo volume, con una coperta.',
			{ text: 'Iniziato ieri sera. Grazie, davvero.', to: 1 },
			'Evita qualunque cosa ti consiglierei io allora'
		]
	},
	{
		title: 'Leggete in verticale o a doppia pagina?',
		text: 'Sul tablet doppia pagina, sul telefono scorro in verticale. Un amico dice che sono un barbaro. Voi?',
		tags: ['Chiacchiere'],
		replies: [
			'Doppia pagina o morte. Le tavole sono pensate per stare vicine!',
			'In metro con una mano sola: verticale e non si discute.',
			'Io giro proprio il telefono. Il barbaro vero sono io.',
			{ text: 'Almeno lo ammetti', to: 2 }
		]
	},
	{
		title: 'La copertina più bella in catalogo',
		text: 'Niente classifiche serie, solo gusto personale. Per me vince {s}, il volume 2: potrei appenderlo in salotto.',
		tags: ['Chiacchiere', 'Collezione'],
		replies: [
			'{o} senza pensarci. Quel cielo!',
			'Ogni volta che qualcuno apre questa discussione io compro qualcosa. Basta.',
			'Le edizioni cartacee rendono ancora di più, le avete viste dal vivo?'
		]
	},
	{
		title: 'Aiuto, mio figlio di 9 anni vuole leggere i miei fumetti',
		text: 'I miei non sono proprio adatti. Cosa gli do per cominciare? Gli piacciono i dinosauri, le barzellette e fare domande alle undici di sera.',
		tags: ['Consigli', 'Domanda'],
		replies: [
			'Cerca tra i webcomic per ragazzi, capitoli brevi e si ride in due.',
			'{s} l’ho letto con mia figlia della stessa età. Preparati alle domande, però.',
			'Dinosauri e barzellette: praticamente sono io a 31 anni. Seguo.',
			{ text: 'Alle undici di sera anche tu?', to: 2 },
			'Leggi insieme a lui i primi, poi ti ruba il tablet e non lo rivedi più.'
		]
	},
	{
		title: 'Personaggi che avreste voluto come amici',
		text: 'Non i più forti, non i più belli. Quelli con cui andreste a mangiare una pizza di martedì.',
		tags: ['Chiacchiere'],
		replies: [
			'{c}. Paga in ritardo ma ti ascolta.',
			'{a}, perché arriva con il dolce anche se hai detto di non portare niente.',
			'Nessuno di quelli che leggo io sopravvivrebbe fino a martedì.'
		]
	},
	{
		title: 'Come organizzate la libreria?',
		text: 'Per serie, per editore, per colore (vi vedo)? Io ho finito lo spazio e ora ci sono volumi in cucina.',
		tags: ['Collezione'],
		replies: [
			'Per colore. Non me ne vergogno.',
			'Per altezza e poi per senso di colpa: quelli non letti dietro.',
			'In cucina funzionano bene accanto ai ricettari, nessuno sospetta.',
			{ text: 'Genio', to: 2 }
		]
	},
	{
		title: 'Offerte di fine mese: cosa avete preso?',
		text: 'Ero entrato per guardare. Sono uscito con sette volumi e nessun rimpianto (chiedetemelo tra una settimana).',
		tags: ['Novità', 'Collezione'],
		replies: [
			'Tutto {s}, finalmente. Aspettavo da mesi.',
			'Solo guardato. Solo guardato. Solo g… due.',
			'Ho usato il coupon e i VovUrid del pass, mi sento un finanziere.'
		]
	},
	{
		title: 'Serie brevi, massimo tre volumi',
		text: 'Ho poco tempo e poca memoria. Cosa si finisce in un fine settimana e resta in testa per un anno?',
		tags: ['Consigli'],
		replies: [
			'{o}. Due ore, e poi guardi il soffitto.',
			'Mi accodo, le saghe infinite mi mettono ansia.',
			'Filtra per serie concluse e ordina per voto, ho scoperto un sacco di cose così.'
		]
	},
	{
		title: 'Ho disegnato {c} in pausa pranzo',
		text: 'Biro su tovagliolo, siate buoni. Le mani sono nascoste per motivi artistici (non so fare le mani).',
		tags: ['Fan art'],
		replies: [
			'Bellissimo! E le mani in tasca sono una tradizione nobile.',
			'Lo sguardo è proprio il suo.',
			'Prossima volta sul menù, formato più grande.'
		]
	},
	{
		title: 'Quando vi siete accorti di aver preso troppi volumi?',
		text: 'Per me è stato quando ho comprato due volte lo stesso. In cartaceo, perché qui almeno l’app me lo dice.',
		tags: ['Collezione', 'Chiacchiere'],
		replies: [
			'Trasloco. Quarto piano. Senza ascensore.',
			{ text: 'I tuoi amici ti parlano ancora?', to: 0 },
			{ text: 'Uno su quattro', to: 1 },
			'Quando il gatto ha cominciato a dormirci sopra come fosse un mobile.'
		]
	},
	{
		title: 'Meglio aspettare la fine o leggere a puntate?',
		text: 'Mia sorella aspetta che la serie sia conclusa. Io non resisto e poi soffro per mesi. Chi ha ragione?',
		tags: ['Domanda', 'Chiacchiere'],
		replies: [
			'Tua sorella vive più a lungo.',
			'A puntate: metà del divertimento è parlarne qui mentre nessuno sa niente.',
			'Dipende. {s} a puntate mi ha tolto anni di vita.'
		]
	},
	{
		title: 'Il libro preferito di vostra nonna (versione fumetto)',
		text: 'Ho fatto leggere {o} a mia nonna. Commento: «Quel ragazzo dovrebbe coprirsi». Quali titoli avete passato in famiglia?',
		tags: ['Chiacchiere'],
		replies: [
			'Mio nonno ha letto {s} tutto in piedi, accanto alla finestra. Poi ha chiesto il secondo.',
			'Mia madre legge solo i gialli e indovina il colpevole a pagina 20. Non la sopporto.',
			'«Dovrebbe coprirsi» è una recensione perfetta.'
		]
	},
	{
		title: 'Presentatevi qui!',
		text: 'Nuovi arrivati, fatevi avanti: da dove scrivete, cosa leggete, qual è il vostro piacere colpevole.',
		tags: ['Chiacchiere'],
		replies: [
			'Ciao! Torino, gialli, e storie d’amore ambientate in panetteria.',
			'Palermo, horror. Ho paura del buio. Non chiedetemi.',
			'Trento! Leggo di tutto ma solo se c’è la neve.',
			{ text: 'Le storie in panetteria sono un genere e meritano rispetto.', to: 0 },
			'Finalmente ho trovato il coraggio di scrivere. Ciao a tutti.',
			{ text: 'Era ora! Qui mordiamo solo per i finali aperti.', to: 4 }
		]
	},
	{
		title: 'Parole che avete imparato dai fumetti',
		text: 'Io a otto anni dicevo «perbacco» con assoluta serietà. E voi?',
		tags: ['Chiacchiere'],
		replies: [
			'«Onomatopea». La usavo per fare colpo. Non funzionava.',
			'Tutta la mia conoscenza della navigazione a vela viene da lì, e non è affidabile.',
			'Sgomento. Uso «sgomento» almeno una volta al giorno.'
		]
	},
	{
		title: 'Si può leggere senza rete?',
		text: 'Domani parto, undici ore di treno con gallerie. Ho scaricato {s}: devo fare altro o sono a posto?',
		tags: ['Domanda'],
		replies: [
			'Apri la pagina dei download prima di partire e controlla che siano completi. Poi sei a posto.',
			'E porta un caricatore. Parlo per esperienza e con dolore.',
			{ text: 'Caricatore preso, grazie!', to: 1 }
		]
	},
	{
		title: 'Il cattivo che avevate capito',
		text: 'Quello per cui, a un certo punto, avete pensato «eh però». Niente nomi senza avviso, mi raccomando.',
		tags: ['Teorie', 'Chiacchiere'],
		replies: [
			{ text: '{a}. Aveva ragione su tutto tranne che sul metodo.', spoiler: true },
			'Sono una persona semplice: se ha un bel mantello lo ascolto.',
			'Eh però.'
		]
	},
	{
		title: 'Gruppo di lettura: votiamo il prossimo titolo',
		text: 'Finito il giro precedente siamo in undici sopravvissuti. Proposte: {s} oppure {o}. Si vota con un like alla risposta, si comincia domenica.',
		tags: ['Novità', 'Chiacchiere'],
		replies: [
			'Voto {s}!',
			'Voto {o}, e porto i biscotti (virtuali).',
			'Qualunque, basta che abbia meno di venti volumi.',
			{ text: 'Concordo. L’ultima volta ho saltato la cena.', to: 2 },
			'@lettore ci sei anche questa volta? Ci manca chi prende appunti.'
		]
	},
	{
		title: 'Doppiaggio mentale',
		text: 'Anche voi date una voce ai personaggi? {c} per me parla come il mio professore di chimica e non riesco a togliermelo dalla testa.',
		tags: ['Chiacchiere'],
		replies: [
			'Tutti i miei vecchi saggi hanno la voce di mio zio Piero.',
			'No, e adesso mi sento in difetto.',
			'{c} con la voce da chimica mi ha rovinato il prossimo volume, grazie.'
		]
	},
	{
		title: 'Fiera di primavera: chi ci va?',
		text: 'Sabato sono lì dalla mattina. Zaino blu, faccia smarrita, lista della spesa plastificata. Chi vuole un caffè?',
		tags: ['Novità'],
		replies: [
			'Io! Arrivo in treno alle dieci.',
			'La lista plastificata è la cosa più bella che abbia letto oggi.',
			'Quest’anno salto, fate foto agli stand per favore.'
		]
	}
];

export const serieThreads: WrittenThread[] = [
	{
		title: 'Da dove comincio?',
		text: 'Mi avete convinto, lo prendo. Parto dal volume 1 o c’è qualcosa da leggere prima?',
		tags: ['Domanda'],
		replies: [
			'Volume 1, luci accese, telefono silenzioso.',
			'Dall’1. I primi capitoli sono anche gratis, così vedi se fa per te.',
			{ text: 'Letti. Comprato tutto. Vi ritengo responsabili.', to: 1 }
		]
	},
	{
		title: 'Teoria su {a}',
		text: 'Ho riletto il volume {v} con calma. {a} non si riflette mai negli specchi, e c’è sempre qualcun altro a pagare il conto. Secondo me sta mentendo sul suo passato fin dall’inizio.',
		tags: ['Teorie', 'Spoiler'],
		spoiler: true,
		replies: [
			'Oh no. Adesso devo rileggere tutto anch’io.',
			{
				text: 'Nel capitolo dopo c’è una vetrina, e lì si vede solo il cappotto. SOLO IL CAPPOTTO.',
				spoiler: true
			},
			'Secondo me sono errori di disegno, ma mi piace di più la tua versione.',
			{ text: 'Non toglietemi questa gioia', to: 2 }
		]
	},
	{
		title: 'Il capitolo di oggi',
		text: 'Letto alle 7:40, arrivato tardi al lavoro alle 9:10. Nessun rimorso. Chi è già in pari?',
		tags: ['Novità'],
		replies: [
			'Io. Ho bisogno di parlarne. ADESSO.',
			'Non sono in pari, non scorro, ciao, ciao',
			{ text: 'L’ultima pagina. Quella mano sulla maniglia.', spoiler: true },
			{ text: 'Non dormirò fino al prossimo.', to: 2 }
		]
	},
	{
		title: '{c} o {a}?',
		text: 'Discussione civile, grazie. Io sto con {c} e non accetto altre opinioni (scherzo, le accetto, ma sono sbagliate).',
		tags: ['Chiacchiere'],
		replies: [
			'{a}, sempre, ovunque.',
			'{c}. Ha fatto una scelta terribile e la rifarebbe, come me con la pizza all’ananas.',
			'Il cane sullo sfondo del capitolo 3.',
			{ text: 'Questa è la risposta giusta.', to: 2 }
		]
	},
	{
		title: 'Quanti volumi saranno in tutto?',
		text: 'Qualcuno ha letto interviste? Vorrei capire se siamo a metà o se devo prepararmi al peggio.',
		tags: ['Domanda'],
		replies: [
			'Ufficialmente non si sa. Dal ritmo direi che manca ancora parecchio.',
			'Spero tanti. Spero pochi. Non lo so.',
			'Finché vende continua, quindi comprate.'
		]
	},
	{
		title: 'La scena della pioggia',
		text: 'Volume {v}. {c} resta fuori, e sappiamo tutti perché. Ho dovuto posare il telefono un momento.',
		tags: ['Spoiler'],
		spoiler: true,
		replies: [
			'E il rumore che smette quando si chiude la porta? Si «sente» il silenzio.',
			'Io ho pensato solo: prenderà un raffreddore. Poi ho pianto.',
			'Per me resta la scena migliore della serie.'
		]
	},
	{
		title: 'Disegnato {a} in stile acquerello',
		text: 'Ci ho messo tre sere e un bicchiere d’acqua rovesciato, ma eccolo. Critiche ben accette, complimenti pure.',
		tags: ['Fan art'],
		replies: [
			'La macchia in basso sembra voluta. Era voluta?',
			{ text: 'Assolutamente sì (no)', to: 0 },
			'Che luce! Fai anche {c}?'
		]
	},
	{
		title: 'Edizione cartacea: com’è la carta?',
		text: 'Ce l’ho già tutto in digitale ma mi prude la mano. Carta spessa? Sovraccoperta? Si apre bene?',
		tags: ['Collezione', 'Domanda'],
		replies: [
			'Si apre benissimo e non si vede in trasparenza. Rassegnati, la vorrai.',
			'Profuma. Non so se è un dato utile.',
			{ text: 'È l’unico dato che mi serviva.', to: 1 }
		]
	},
	{
		title: 'Non ho capito il finale del volume {v}',
		text: 'Non prendetemi in giro. La lettera l’ha scritta {c} o {a}? Ho riletto due volte.',
		tags: ['Domanda', 'Spoiler'],
		spoiler: true,
		replies: [
			{
				text: 'Guarda la grafia: è la stessa della lista della spesa nel primo volume.',
				spoiler: true
			},
			'Io penso che non si debba capire, non ancora.',
			{ text: 'LA LISTA DELLA SPESA. Mi alzo e applaudo.', to: 0 }
		]
	},
	{
		title: 'Se vi è piaciuto questo…',
		text: 'Finito tutto, sono orfana. Cosa leggo adesso che abbia lo stesso sapore? Ho già provato {o} e mi è piaciuto.',
		tags: ['Consigli'],
		replies: [
			'Guarda i consigli in fondo alla scheda, ne ho trovati due ottimi.',
			'Rileggi. Seriamente, la seconda volta è un’altra storia.',
			'Benvenuta nel club degli orfani, abbiamo i fazzoletti.'
		]
	},
	{
		title: 'Dettagli nascosti: raccogliamoli qui',
		text: 'Comincio: l’orologio della stazione segna sempre la stessa ora finché {c} non parte. Altri?',
		tags: ['Teorie'],
		replies: [
			'Il numero civico cambia! Prima 14, poi 41.',
			'Nel volume {v} il gatto sul muretto viene da un’altra serie ({o}). Stesso collarino.',
			{ text: 'Vado a controllare. Torno. È vero. Aiuto.', to: 1 },
			'{a} porta il braccialetto a sinistra solo quando mente?'
		]
	},
	{
		title: 'Votate il momento più buffo',
		text: 'Il mio: {c} che cerca di sembrare a suo agio su un pedalò.',
		tags: ['Chiacchiere'],
		replies: [
			'La riunione con tutti che annuiscono e nessuno ha capito niente. Vita vera.',
			'Il pedalò, a mani basse.',
			'Quando il vicino restituisce il trapano dopo tre volumi.'
		]
	},
	{
		title: 'Data del prossimo volume?',
		text: 'Sul calendario non lo vedo ancora. Qualcuno sa qualcosa o stiamo tutti ad aggiornare la pagina?',
		tags: ['Novità', 'Domanda'],
		replies: [
			'Segui la serie, così arriva la notifica. Io ho smesso di aggiornare e vivo meglio.',
			'Stiamo tutti ad aggiornare la pagina.',
			{ text: 'Almeno siamo in compagnia', to: 1 }
		]
	},
	{
		title: 'Secondo me {c} sbaglia',
		text: 'Lo dico con affetto: lasciare tutto per una promessa fatta a dieci anni non è eroico, è testardo. Cosa avreste fatto?',
		tags: ['Teorie', 'Chiacchiere'],
		replies: [
			'La stessa cosa, purtroppo.',
			'A dieci anni avevo promesso di sposare un delfino, quindi…',
			'È proprio il punto della storia, secondo me: nessuno dice che faccia bene.'
		]
	},
	{
		title: 'Errore di traduzione o colpo di genio?',
		text: 'Nel capitolo 2 {a} dice «ci vediamo ieri». Pensavo a un refuso. Sono al volume {v} e non ne sono più così sicuro.',
		tags: ['Teorie', 'Spoiler'],
		spoiler: true,
		replies: [
			'NON È UN REFUSO. Continua a leggere e poi torna qui.',
			{ text: 'Sono tornato. Mi devo sedere.', to: 0 },
			'Che rabbia, io l’avevo pure segnalato.'
		]
	},
	{
		title: 'Colonna sonora per la lettura',
		text: 'Che musica ci mettete sotto? Per me pianoforte e temporale, volume basso.',
		tags: ['Chiacchiere', 'Consigli'],
		replies: [
			'Il rumore della lavatrice. Non per scelta.',
			'Chitarra classica, perfetta per i capitoli lenti.',
			'Silenzio totale, altrimenti perdo le battute.'
		]
	},
	{
		title: 'Ho convinto tutta la classe',
		text: 'Siamo partiti in due, adesso siamo in diciassette e la prof ha chiesto il titolo. Missione compiuta.',
		tags: ['Chiacchiere'],
		replies: [
			'La prof ora è al volume 4, te lo dico io.',
			'Eroi.',
			'Io sono la prof. Volume 6.',
			{ text: 'Non ci credo ahahah', to: 2 }
		]
	},
	{
		title: 'Il passato di {c}: riepilogo',
		text: 'Ho messo in ordine quello che sappiamo. Infanzia al faro, il fratello partito, la chiave. Manca un anno intero di cui nessuno parla mai. Dov’era?',
		tags: ['Teorie', 'Spoiler'],
		spoiler: true,
		replies: [
			{
				text: 'Secondo me con {a}. Si conoscono già al primo incontro, guardate le facce.',
				spoiler: true
			},
			'Ottimo lavoro, salvato tra i preferiti.',
			{ text: 'Le facce!! Come ho fatto a non vederlo', to: 0 }
		]
	},
	{
		title: 'Troppo caro?',
		text: 'Mi piace moltissimo ma tutti i volumi insieme sono una bella cifra. Conviene l’abbonamento o aspetto le offerte?',
		tags: ['Domanda', 'Consigli'],
		replies: [
			'Se leggi più di due volumi al mese, abbonamento.',
			'Mettilo nella lista dei desideri e aspetta. Io ho preso metà serie scontata.',
			'Riscatta i premi del pass, ogni tanto c’è un buono.'
		]
	},
	{
		title: 'Personaggio secondario preferito',
		text: 'Vietato dire {c} e vietato dire {a}. Gli altri valgono tutti, comparse comprese.',
		tags: ['Chiacchiere'],
		replies: [
			'La signora del chiosco. Sa tutto di tutti e non dice mai niente.',
			'Il postino che arriva sempre dopo il disastro.',
			'Quello che in ogni volume cerca di finire un panino.'
		]
	},
	{
		title: 'Rilettura collettiva: volume 1',
		text: 'Un volume a settimana, commenti qui sotto. Chi sa già come va a finire usi il tasto spoiler, per favore.',
		tags: ['Novità', 'Chiacchiere'],
		replies: [
			'Presente!',
			'Mi ero dimenticato quanto fosse diverso il disegno.',
			{ text: 'Sapendo come finisce, la scena del gelato è crudele.', spoiler: true },
			'Ci sono anch’io, ma vi avviso che non so fermarmi a un volume.'
		]
	},
	{
		title: 'Ma solo io non sopporto {a}?',
		text: 'Tutti in adorazione. Io ogni volta che entra in scena faccio una smorfia. Ditemi che non capita solo a me.',
		tags: ['Chiacchiere'],
		replies: [
			'Capita anche a me. Siamo in due. Forse.',
			'Aspetta il volume {v}.',
			{ text: 'Me lo dicono tutti. Letto. Niente da fare.', to: 1 }
		]
	},
	{
		title: 'Meme del venerdì',
		text: '{c}: «Ho un piano». Il piano:',
		tags: ['Chiacchiere'],
		replies: [
			'*rumore di vetri*',
			'Io alle otto di lunedì con la lista delle cose da fare.',
			'Il piano era non avere un piano.'
		]
	},
	{
		title: 'Chi ha vinto davvero?',
		text: 'Lo scontro del volume {v} viene raccontato due volte e le due versioni non combaciano. Io credo a quella di {a}.',
		tags: ['Teorie', 'Spoiler'],
		spoiler: true,
		replies: [
			'Io non credo a nessuno dei due. La verità la sa il barista.',
			{
				text: 'Nella seconda versione la ferita è sull’altro braccio. Uno dei due mente e lo disegnano apposta.',
				spoiler: true
			},
			'Adesso capisco perché quella pagina mi sembrava strana.'
		]
	},
	{
		title: 'Grazie a chi traduce',
		text: 'Volevo solo dirlo: i giochi di parole del volume {v} in italiano fanno ridere davvero, e non dev’essere stato facile.',
		tags: ['Chiacchiere'],
		replies: [
			'Sottoscrivo. La battuta del carciofo è un capolavoro.',
			'Bel messaggio, spero lo leggano.',
			'Ho confrontato con l’originale: hanno fatto un lavoro pazzesco.'
		]
	},
	{
		title: 'Adattamento animato: chi vorreste alla regia?',
		text: 'Non c’è nessun annuncio, sto solo sognando. Però la sigla la voglio lenta, con il mare.',
		tags: ['Chiacchiere', 'Teorie'],
		replies: [
			'Basta che non taglino le scene in cucina.',
			'Dodici episodi, nessun riempitivo, grazie.',
			'Io invece spero che lo lascino in pace così com’è.'
		]
	},
	{
		title: 'Sono ferma al volume {v}',
		text: 'Non per noia: ho paura di quello che succede dopo. Qualcuno mi dica se posso andare avanti senza rovinarmi le ferie.',
		tags: ['Domanda'],
		replies: [
			'Vai. Ma non il primo giorno di ferie.',
			'Respira, gira pagina, poi scrivici.',
			{ text: 'Girata. Ferie rovinate. Ne valeva la pena.', to: 1 }
		]
	},
	{
		title: 'Il vostro vestito preferito',
		text: 'Qui i costumi li disegna qualcuno che ama i vestiti. Io voglio il cappotto lungo di {c}, con tutte quelle tasche.',
		tags: ['Chiacchiere', 'Fan art'],
		replies: [
			'Sto cucendo proprio quello! Le tasche sono nove, le ho contate.',
			{ text: 'Vogliamo le foto!', to: 0 },
			'Il maglione brutto di {a}. Lo metterei ogni giorno.'
		]
	},
	{
		title: 'Prima impressione dopo tre capitoli',
		text: 'Mi piace, ma ho l’impressione che mi stia prendendo in giro. È normale?',
		tags: ['Domanda', 'Chiacchiere'],
		replies: [
			'Sì. È esattamente così che comincia.',
			'Ti sta prendendo in giro. Goditela.',
			'Ricordati questo messaggio quando arrivi al volume {v}.'
		]
	},
	{
		title: 'Petizione per un volume su {a}',
		text: 'Anche breve. Anche solo una giornata qualunque. Firmate qui sotto.',
		tags: ['Chiacchiere'],
		replies: [
			'Firmo!',
			'Firmo due volte, una anche per mia cugina.',
			'Una giornata qualunque in cui non succede nulla di brutto, per favore.',
			'Firmato con il sangue (salsa di pomodoro)'
		]
	},
	{
		title: 'Consiglio per chi legge di sera',
		text: 'Impostate lo sfondo scuro e la luminosità bassa: le tavole notturne del volume {v} diventano un’altra cosa.',
		tags: ['Consigli'],
		replies: [
			'Provato ieri. Spettacolo.',
			'E le cuffie con la pioggia.',
			'Grazie, i miei occhi ti mandano dei fiori.'
		]
	},
	{
		title: 'Tutte le volte che {c} ha detto «è l’ultima volta»',
		text: 'Siamo a diciannove. Tengo il conto su un foglio. Il foglio è finito.',
		tags: ['Chiacchiere'],
		replies: [
			'Come me con i biscotti.',
			'Ventuno, ti mancano le due del capitolo speciale.',
			{ text: 'Foglio nuovo. Grazie.', to: 1 }
		]
	},
	{
		title: 'Ho finalmente recuperato tutto',
		text: 'Quattro mesi, un viaggio in treno e due influenze. Eccomi in pari con voi. Adesso che si fa, si aspetta?',
		tags: ['Chiacchiere'],
		replies: [
			'Si aspetta. Si teorizza. Si litiga con affetto.',
			'Ecco com’è dall’altra parte. Qui fa freddo.',
			'Intanto leggi {o}, te lo consiglio.'
		]
	},
	{
		title: 'Quel silenzio tra {c} e {a}',
		text: 'Due pagine senza dialoghi e mi hanno detto più di tutto il volume precedente. Voi come l’avete letto? Perdono o addio?',
		tags: ['Teorie'],
		replies: [
			'Perdono. Guardate chi abbassa gli occhi per primo.',
			'Addio. Ed è per questo che fa male.',
			'Tutti e due, si può?',
			{ text: 'Si può. Risposta perfetta.', to: 2 }
		]
	},
	{
		title: 'Regalo per chi non l’ha mai letto',
		text: 'Compleanno di un amico, budget due volumi. I primi due o uno più bello preso a caso?',
		tags: ['Consigli', 'Domanda'],
		replies: [
			'I primi due. Il terzo se lo compra da solo entro mezzanotte.',
			'Puoi anche regalarglieli direttamente dall’app, gli arriva la notifica.',
			{ text: 'Non lo sapevo! Fatto.', to: 1 }
		]
	},
	{
		title: 'La mappa: qualcuno l’ha ricostruita?',
		text: 'Il porto è a est o a ovest del mercato? Nel volume {v} il sole tramonta dietro le barche e mi sballa tutto.',
		tags: ['Teorie', 'Fan art'],
		replies: [
			'Ci sto lavorando, ho un foglio A3 e troppe frecce.',
			'Ovest. Il mercato all’alba è in controluce.',
			{ text: 'Ecco perché non tornava. Ricomincio da capo.', to: 1 }
		]
	},
	{
		title: 'Buon compleanno alla serie!',
		text: 'Oggi è l’anniversario del primo capitolo. Dove eravate quando l’avete letto?',
		tags: ['Novità', 'Chiacchiere'],
		replies: [
			'In sala d’attesa dal dentista. Non ho sentito chiamare il mio nome.',
			'A letto con la febbre. Pensavo di averne sognato metà.',
			'Non ero ancora iscritta, ma auguri lo stesso!'
		]
	},
	{
		title: 'Quale frase vi tatuereste?',
		text: 'Domanda ipotetica, mamma, se leggi.',
		tags: ['Chiacchiere'],
		replies: [
			'«Torno per cena.» Chi sa, sa.',
			'Nessuna, ho paura degli aghi e degli errori di battitura.',
			'Sua mamma qui: NO.',
			{ text: 'Ahahahah ciao mamma', to: 2 }
		]
	},
	{
		title: 'Capitoli in contemporanea: si capisce lo stesso?',
		text: 'Vorrei leggere anche quelli appena usciti, ma sono fermo al volume {v}. Aspetto o mi butto?',
		tags: ['Domanda'],
		replies: [
			'Aspetta, ti bruci la sorpresa più grossa.',
			'Io mi sono buttato. Non fare come me.',
			'Recupera con calma, i capitoli non scappano.'
		]
	}
];
