/** Mood of a series; a review with a mood is only used for series of matching genres. */
export type Mood =
	'action' | 'fear' | 'love' | 'sport' | 'laughs' | 'worlds' | 'mystery' | 'everyday';

export interface WrittenReview {
	vote: number;
	title: string;
	text: string;
	mood?: Mood;
}

/**
 * Demo reviews. Placeholders: `{s}` title of the series, `{c}` and `{a}` two of its characters,
 * `{o}` title of another series, `{v}` number of a released volume.
 */
export const writtenReviews: WrittenReview[] = [
	{
		vote: 9,
		title: 'Dovevo leggere solo il primo capitolo',
		text: 'Erano le undici di sera, volevo leggere solo il primo capitolo prima di dormire. Alle due e mezza ero al volume {v} con la luce del telefono in faccia e il gatto offeso.\nNon so spiegare bene perché funzioni così tanto: la trama, raccontata a voce, sembra già sentita. Poi però ogni capitolo si chiude un attimo prima di quando vorresti, e {c} ha quel modo di fare le cose sbagliate per le ragioni giuste che mi frega sempre.\nMezzo voto in meno per un paio di dialoghi troppo lunghi. Ma recupero anche quelli.'
	},
	{
		vote: 10,
		title: 'Il mio nuovo termine di paragone',
		text: 'Leggo fumetti da vent’anni e ormai mi entusiasmo con fatica. {s} mi ha fatto tornare la voglia di aspettare il giorno dell’uscita, di parlarne in pausa pranzo, di prestare il telefono a un collega dicendo «leggi solo queste tre pagine».\nI disegni respirano: ci sono tavole intere senza una parola e non manca niente. E quando la storia accelera non ti perdi mai, sai sempre chi sta dove e perché.\nSe devo trovare un difetto, è che adesso tutto il resto mi sembra scritto di fretta.'
	},
	{
		vote: 4,
		title: 'Bello da vedere, vuoto da leggere',
		text: 'Mi dispiace, ci ho provato due volte. Le copertine sono meravigliose e le tavole pure, ma i personaggi parlano tutti con la stessa voce e a metà del secondo volume non mi importava più di chi vincesse.\n{c} piange, {a} urla, pagina doppia, fine capitolo. Ripetere.\nDo quattro per il lavoro enorme di chi disegna.'
	},
	{
		vote: 8,
		title: 'Parte piano, poi non ti molla',
		text: 'Consiglio a tutti: non fermatevi al primo volume. È lento, presenta un sacco di gente e sembra non andare da nessuna parte. Dal secondo in poi ogni cosa che pareva messa lì a caso torna indietro e ti tira uno schiaffo.'
	},
	{
		vote: 7,
		title: 'Promosso',
		text: 'Niente di rivoluzionario, ma scorre che è un piacere. Perfetto per il treno.'
	},
	{
		vote: 9,
		title: 'Ho dormito con la luce accesa',
		text: 'Ho trentaquattro anni, un mutuo e una laurea in ingegneria. Ieri notte ho controllato dietro la tenda della doccia.\nLa cosa geniale è che non si vede quasi niente: un corridoio, una porta socchiusa, {c} che smette di parlare a metà frase. Il resto lo fai tu, purtroppo.\nDa leggere di giorno. Possibilmente in compagnia. Possibilmente in un prato.',
		mood: 'fear'
	},
	{
		vote: 6,
		title: 'Tanta atmosfera, poca paura',
		text: 'L’ambientazione è splendida, si sente quasi l’umidità. Però dopo il terzo «c’era qualcosa alle mie spalle» ho cominciato a contarli. Sono undici. Undici.',
		mood: 'fear'
	},
	{
		vote: 8,
		title: 'Inquietante nel modo giusto',
		text: 'Non punta sul sangue ma sul disagio, e ci riesce. C’è una scena a tavola, nel volume {v}, in cui non succede assolutamente nulla e io avevo la pelle d’oca. Chi l’ha letta sa.',
		mood: 'fear'
	},
	{
		vote: 9,
		title: 'Si guardano. Per tre volumi. E va benissimo così',
		text: 'Cercavo una storia d’amore che non avesse fretta e l’ho trovata. {c} e {a} ci mettono un’eternità a dirsi una cosa che sappiamo tutti dalla pagina dodici, eppure ogni silenzio pesa.\nMi è piaciuto che gli amici intorno non siano solo spettatori: hanno i loro guai, le loro giornate storte, e a volte la scena più bella è proprio la loro.\nPreparate i fazzoletti per la stazione.',
		mood: 'love'
	},
	{
		vote: 5,
		title: 'Ma parlatevi!',
		text: 'Tutti i problemi di questa storia si risolverebbero con un messaggio di due righe. Capisco il batticuore, capisco i malintesi, ma al quarto telefono scarico ho alzato gli occhi al cielo anch’io.',
		mood: 'love'
	},
	{
		vote: 8,
		title: 'Dolce senza essere stucchevole',
		text: 'L’ho letto su consiglio di mia sorella e adesso siamo in due a litigare per il finale. Personaggi credibili, zero drammi inutili, e finalmente due persone che si chiedono scusa come si deve.',
		mood: 'love'
	},
	{
		vote: 10,
		title: 'Non ho mai fatto sport in vita mia e stavo urlando',
		text: 'Giuro: in palestra mi hanno visto due volte, di cui una per chiedere l’orario. Eppure durante la semifinale ero in piedi in cucina a tifare {c} come se ne andasse della mia vita.\nIl segreto è che le partite si perdono. E quando si perdono fa male, e il giorno dopo ci si allena lo stesso. Non ricordo l’ultima volta che una sconfitta disegnata mi ha lasciato così.',
		mood: 'sport'
	},
	{
		vote: 7,
		title: 'Partite stupende, scuola un po’ meno',
		text: 'Quando si gioca è da nove pieno: ritmo, fatica, tattica spiegata senza lezioncine. Quando si torna in classe la storia si siede in panchina. Per fortuna si gioca parecchio.',
		mood: 'sport'
	},
	{
		vote: 9,
		title: 'Attenzione a leggerlo in autobus',
		text: 'Ho riso ad alta voce alla fermata e una signora si è spostata. La faccia di {c} quando scopre il conto del ristorante dovrebbe stare in un museo.\nSotto le battute c’è pure una storia di gente che si vuole bene e non sa dirlo, ma non ditelo a nessuno, sennò sembra una cosa seria.',
		mood: 'laughs'
	},
	{
		vote: 5,
		title: 'La stessa battuta, ma più forte',
		text: 'I primi capitoli fanno ridere davvero. Poi il meccanismo diventa sempre quello: equivoco, urlo, faccia deformata. A piccole dosi funziona, tutto di fila stanca.',
		mood: 'laughs'
	},
	{
		vote: 8,
		title: 'Medicina per le giornate storte',
		text: 'Un capitolo a sera, prima di dormire, per due settimane. Consigliato dal mio umore.',
		mood: 'laughs'
	},
	{
		vote: 9,
		title: 'Un mondo in cui vorrei perdermi (forse non morirci)',
		text: 'Di solito salto le mappe. Qui l’ho ingrandita, l’ho studiata e ci torno ogni volta che {c} cambia città. Ogni posto ha il suo cibo, le sue superstizioni, il suo modo di salutare, e nessuno si ferma a spiegartelo: lo capisci guardando.\nIl sistema di magia ha regole chiare e, miracolo, le rispetta anche quando farebbe comodo imbrogliare.\nUnico appunto: i nomi. A un certo punto ci sono tre personaggi che iniziano con la stessa lettera e io ho sofferto.',
		mood: 'worlds'
	},
	{
		vote: 7,
		title: 'Idee da vendere',
		text: 'Ci sono più idee in un capitolo di questo che in serie intere. A volte troppe: vorrei che si fermasse a godersene una prima di passare alla successiva. Però che fantasia.',
		mood: 'worlds'
	},
	{
		vote: 6,
		title: 'Aspettavo di più',
		text: 'Il mondo è costruito benissimo, ma dentro ci si muovono personaggi che ho già incontrato altrove con un altro taglio di capelli. Continuo perché voglio sapere cosa c’è oltre il muro, non perché mi stia a cuore chi lo scavalca.',
		mood: 'worlds'
	},
	{
		vote: 10,
		title: 'Non guardate le ultime pagine. NON FATELO',
		text: 'Mi raccomando, niente sbirciate. Gli indizi sono tutti lì, onesti, in bella vista, e io non ne ho preso uno. Appena finito ho ricominciato da capo e quasi mi vergognavo: lo dicevano nel capitolo due!\n{c} indaga come piace a me: sbaglia, chiede scusa e poi guarda meglio.',
		mood: 'mystery'
	},
	{
		vote: 7,
		title: 'Il colpevole l’avevo capito',
		text: 'L’avevo capito al volume due e ne vado fiero, quindi punto in più per l’autostima. La tensione comunque tiene fino all’ultimo, e il movente è meno banale di quanto sembri.',
		mood: 'mystery'
	},
	{
		vote: 8,
		title: 'Ho riempito un quaderno',
		text: 'Frecce, nomi cerchiati, orari dei treni. Il mio coinquilino pensa che stia bene. Se vi piace leggere con la matita in mano, questa è la vostra serie.',
		mood: 'mystery'
	},
	{
		vote: 9,
		title: 'Non succede niente ed è bellissimo',
		text: 'Una moka che borbotta, la pioggia sul balcone, {c} che non trova le chiavi. Fine del capitolo, e io con gli occhi lucidi.\nServe pazienza e forse serve anche l’età giusta. A vent’anni l’avrei mollato. Adesso ne leggo un pezzetto la domenica mattina, piano, perché non finisca.',
		mood: 'everyday'
	},
	{
		vote: 6,
		title: 'Carino, ma mi sono appisolato',
		text: 'Rilassante è rilassante. Forse troppo: due volte ho perso il segno. Lo terrei come lettura da vacanza, con il rumore del mare e nessuna aspettativa.',
		mood: 'everyday'
	},
	{
		vote: 9,
		title: 'Il combattimento del volume {v}. Basta, non dico altro',
		text: 'Ho letto quelle quaranta pagine senza respirare e poi le ho rilette al rallentatore. Si capisce tutto: dove mettono i piedi, quanto pesa il colpo, perché {c} esita quel mezzo secondo.\nE dopo non c’è il discorso del vincitore. C’è uno che si siede per terra. Perfetto.',
		mood: 'action'
	},
	{
		vote: 6,
		title: 'Troppi potenziamenti',
		text: 'Bello finché le botte hanno un prezzo. Poi ogni nemico è «il più forte di sempre» e {c} trova dentro di sé una forza che, a quanto pare, non finisce mai. Mi diverto ancora, ma non ho più paura per nessuno.',
		mood: 'action'
	},
	{
		vote: 8,
		title: 'Adrenalina pura',
		text: 'Cercavo qualcosa di veloce dopo una settimana pesante. Trovato. Pagine che volano, cattivi con un cervello, zero spiegoni nel mezzo delle mazzate.',
		mood: 'action'
	},
	{ vote: 10, title: '❤️', text: 'Non sono brava a scrivere recensioni. Leggetelo e basta.' },
	{
		vote: 8,
		title: 'Grazie alla ragazza del treno',
		text: 'Una sconosciuta accanto a me lo stava leggendo e rideva da sola. Le ho chiesto il titolo. Cara sconosciuta del regionale per Bologna: avevi ragione tu.'
	},
	{
		vote: 3,
		title: 'Non fa per me',
		text: 'Capisco perché piaccia, ma non sono riuscito ad affezionarmi a nessuno. Ho mollato a metà del volume {v}. Magari tra un anno riprovo.'
	},
	{
		vote: 9,
		title: 'I comprimari rubano la scena',
		text: 'Il protagonista va benissimo, per carità. Ma {a}? Chi ha scritto {a} merita un premio, una targa e una vacanza pagata.\nÈ raro trovare una serie in cui anche chi compare per due pagine sembra avere una vita che continua fuori dalla vignetta. Il fioraio. La vicina con il cane. Vorrei una storia breve su ognuno di loro.'
	},
	{
		vote: 7,
		title: 'Buono, con riserva',
		text: 'Primo volume da otto, secondo da sei, terzo di nuovo da otto. La media la faccio io: sette, e la speranza che abbia trovato il passo.'
	},
	{
		vote: 8,
		title: 'Colori e ombre da perderci la testa',
		text: 'Lavoro nella grafica e passo le giornate a guardare immagini. Su queste mi fermo. Guardate come usa il nero nelle scene al chiuso, e quanto poco gli basta per far capire che ora è.\nLa storia accompagna bene, senza strafare.'
	},
	{
		vote: 2,
		title: 'Il finale no. No. NO.',
		text: 'Anni di affetto buttati in sei pagine. Non faccio anticipazioni, ma se vi siete legati a {c} smettete un volume prima e immaginatevi voi il resto. Io farò così.'
	},
	{
		vote: 10,
		title: 'Il finale sì. Sì. SÌ.',
		text: 'Ho letto le lamentele e non sono d’accordo con una virgola. È triste, è giusto, ed era scritto fin dalla prima tavola: tornate a guardare cosa tiene in mano {c}. Io ho pianto e l’ho applaudito insieme.'
	},
	{
		vote: 8,
		title: 'L’ho passato a mio padre',
		text: 'Mio padre, 61 anni, «io i fumetti da ragazzo e poi basta». Adesso mi scrive alle sette del mattino per sapere quando esce il prossimo. Non so se ringraziarvi.'
	},
	{
		vote: 9,
		title: 'Tradotto benissimo',
		text: 'Di solito nessuno lo dice, quindi lo dico io: i dialoghi in italiano sono vivi. I giochi di parole funzionano, gli anziani parlano da anziani, e quando {c} perde la pazienza sembra davvero una persona che perde la pazienza.'
	},
	{
		vote: 5,
		title: 'Sei personaggi in cerca di una trama',
		text: 'Simpatici tutti. Solo che ogni volta che la storia sta per partire qualcuno propone una gita. Due volumi fa c’era un mistero, qualcuno se lo ricorda?'
	},
	{
		vote: 7,
		title: 'Meglio del previsto',
		text: 'La copertina mi faceva temere il solito. Invece ha una sua voce, e soprattutto sa quando stare zitto.'
	},
	{
		vote: 8,
		title: 'Da leggere tutto insieme',
		text: 'A puntate mi perdevo i pezzi. Ripreso dall’inizio in un fine settimana è un’altra cosa: i richiami si sentono, le battute tornano, e il volume {v} colpisce il doppio.'
	},
	{
		vote: 9,
		title: 'Una lettera d’amore a chi sbaglia',
		text: '{c} combina guai dalla prima pagina. La cosa bella è che i guai restano: la gente se li ricorda, qualcuno non perdona, e crescere vuol dire anche portarseli dietro.\nIn mezzo ci sono scene leggerissime, un cane che non serve a niente e che adoro, e una delle migliori litigate che abbia mai letto.\nPer chi ha amato {o}: qui c’è la stessa tenerezza, con un po’ più di graffi.'
	},
	{
		vote: 4,
		title: 'Copia e incolla',
		text: 'Se avete letto {o} avete già letto metà di questo. L’altra metà è meglio, lo ammetto, ma arriva tardi.'
	},
	{
		vote: 8,
		title: 'Compratissimo',
		text: 'Preso il primo in offerta, gli altri a prezzo pieno. Mi avete fregato, e sono contento.'
	},
	{
		vote: 6,
		title: 'Senza infamia',
		text: 'Si lascia leggere. Non ricordo il nome di nessuno, ma ricordo di essere stato bene. Conta?'
	},
	{
		vote: 9,
		title: 'Le pagine mute',
		text: 'Sette pagine senza una parola, volume {v}. Le ho fatte vedere a un amico che non legge fumetti e ha capito tutto, compreso quello che {c} non dice. Ecco cosa intendo quando dico che questa è arte, e poi arrossisco perché suona pomposo.'
	},
	{
		vote: 7,
		title: 'Un po’ di pazienza con i nomi',
		text: 'Fatevi uno schemino delle famiglie, vi servirà. Superato lo scoglio è una saga di quelle grosse, con tradimenti, cene terribili e cugini di cui non fidarsi mai.'
	},
	{
		vote: 8,
		title: 'Cattivi finalmente interessanti',
		text: 'Non mi capitava da tempo di dare ragione all’antagonista. Per dieci pagine, eh. Poi ha fatto quella cosa e sono tornata dalla parte dei buoni, ma con meno sicurezza di prima.'
	},
	{
		vote: 10,
		title: 'Terza rilettura',
		text: 'Alla prima ti prende la storia. Alla seconda ti accorgi dei dettagli sullo sfondo: i manifesti, le date, chi manca nelle foto. Alla terza leggi solo le facce.\nPochissime serie reggono così. {s} migliora ogni volta, e ogni volta {c} mi piace per un motivo diverso.'
	},
	{
		vote: 3,
		title: 'Aspettare otto mesi per questo?',
		text: 'Un volume intero di ricordi mentre tutti sono appesi a un ponte. Letteralmente appesi a un ponte. Capisco l’approfondimento, ma tirateli su.'
	},
	{
		vote: 8,
		title: 'Piccola grande sorpresa',
		text: 'Nessuno me ne aveva parlato, l’ho trovato scorrendo le classifiche in fondo in fondo. Merita di stare molto più su. Fate girare.'
	},
	{
		vote: 9,
		title: 'Mi ha rimesso in pace con il genere',
		text: 'Ero convinto di aver chiuso con questo tipo di storie: sempre le stesse facce, le stesse svolte. Poi arriva {s}, prende tutti i pezzi che conosco e li monta al contrario.\nNon inventa niente, ma sembra tutto nuovo. Il merito è del ritmo e di {a}, che in qualsiasi altra serie sarebbe una macchietta e qui è il cuore di tutto.'
	},
	{
		vote: 7,
		title: 'Bello, ma quanti puntini di sospensione',
		text: 'Forse... sono io... ma dopo un po’... avete capito. Il resto è ottimo, eh. Storia solida e una copertina più bella dell’altra.'
	},
	{
		vote: 6,
		title: 'Per chi ha tempo',
		text: 'Richiede attenzione e un po’ di fiducia. Io ne avevo per tre volumi. Riprenderò quando sarà concluso, perché i semi piantati sono buoni.'
	},
	{
		vote: 9,
		title: 'Ho chiamato così il gatto',
		text: 'Non sto scherzando: si chiama come {c}, e ha lo stesso carattere. Questo vi dica quanto sono coinvolta.'
	},
	{
		vote: 8,
		title: 'Regalo azzeccato',
		text: 'Regalato a un’amica che non aveva mai letto fumetti. Mi ha chiesto «ma sono tutti così?». Purtroppo no, le ho detto. Comincia da qui e poi ne parliamo.'
	},
	{
		vote: 5,
		title: 'Occasione a metà',
		text: 'Premessa fantastica, svolgimento col freno tirato. Ogni volta che la storia potrebbe osare sceglie la strada comoda. Peccato, perché nelle rare pagine in cui osa è bellissima.'
	},
	{
		vote: 10,
		title: 'Piangere in pausa pranzo',
		text: 'Consiglio pratico: non leggete il volume {v} in ufficio. La collega mi ha portato un bicchiere d’acqua e io non ho avuto il coraggio di dirle che era per una persona disegnata.'
	},
	{
		vote: 8,
		title: 'Ritmo perfetto',
		text: 'Capitoli brevi, ognuno con la sua piccola chiusura. Si legge bene anche dieci minuti alla volta, cosa che con due figli piccoli è l’unica misura di tempo che conosco.'
	},
	{
		vote: 7,
		title: 'Il disegno cambia, ed è un bene',
		text: 'All’inizio è un po’ rigido: mani strane, sfondi vuoti. Poi si vede proprio una persona che impara pagina dopo pagina. Dal volume {v} è un’altra cosa. Mi ha commosso quasi più della trama.'
	},
	{
		vote: 9,
		title: 'Nessuno parla abbastanza di {a}',
		text: 'Tutti con {c}, {c}, {c}. Ma avete visto cosa fa {a} nel frattempo, sullo sfondo, senza che nessuno se ne accorga? Rileggete. Poi venite a chiedermi scusa.'
	},
	{
		vote: 8,
		title: 'Come tornare a casa',
		text: 'Quando finisco un volume mi restano addosso le voci. Il che è strano, perché sono nuvolette. Una compagnia di cui avevo bisogno in un anno complicato, e tanto basta.'
	},
	{
		vote: 4,
		title: 'Confuso',
		text: 'Salti nel tempo, salti di scena, salti io. A un certo punto ho controllato di non aver perso delle pagine. No, c’erano tutte.'
	},
	{
		vote: 9,
		title: 'La migliore copertina dell’anno (e dentro è anche meglio)',
		text: 'Presa per la copertina, lo confesso. Rimasta per tutto il resto. La prossima volta che qualcuno mi dice di non giudicare dalla copertina porterò questo esempio, a mio favore.'
	},
	{
		vote: 7,
		title: 'Ottimo primo approccio',
		text: 'Mio nipote di dodici anni l’ha divorato e poi mi ha spiegato la trama per quaranta minuti. Io l’ho letto dopo, per verifica. Aveva ragione su quasi tutto.'
	},
	{
		vote: 8,
		title: 'Qualcuno dia un giorno di riposo a {c}',
		text: 'Davvero. Una tisana, una coperta, due ore senza che crolli qualcosa. La serie è bellissima, ma soffro di riflesso.'
	},
	{
		vote: 10,
		title: 'Scritto da qualcuno che ascolta',
		text: 'Non so come dirlo meglio: chi ha scritto questi dialoghi sa come parla la gente quando ha paura di disturbare. Ci sono frasi lasciate a metà che valgono pagine intere.\nMi sono ritrovata in {a} più di quanto mi faccia piacere ammettere, e ho chiamato un’amica che non sentivo da mesi. Quante storie possono dire di aver fatto una cosa del genere?'
	},
	{
		vote: 6,
		title: 'Bello ma caro',
		text: 'La serie vale, il prezzo a volume meno, visto quanto dura la lettura. Aspetto le promozioni e me la godo uguale.'
	},
	{
		vote: 8,
		title: 'Il plot twist che non sentivo arrivare',
		text: 'Vanto una certa esperienza in colpi di scena previsti. Qui ho fatto «ah» da solo in salotto. Non «aha», proprio «ah», di quelli piccoli.'
	},
	{
		vote: 9,
		title: 'Ambientazione da dieci',
		text: 'I vicoli, le insegne, i panni stesi: si potrebbe togliere la trama e ci passeggerei lo stesso. Per fortuna la trama c’è, e corre.\nBellissimo anche come cambiano le stagioni senza che nessuno lo dica. Te ne accorgi dalle maniche.'
	},
	{
		vote: 7,
		title: 'Sette e mezzo, arrotondo per principio',
		text: 'Manca pochissimo per l’otto. Se il prossimo volume risponde anche solo a una delle quindici domande aperte, torno e lo cambio.'
	},
	{
		vote: 8,
		title: 'Tifo per la persona sbagliata',
		text: 'So perfettamente che {a} farà una brutta fine. Lo so dal primo capitolo. Eppure eccomi qui, a sperare come una sciocca.'
	},
	{
		vote: 5,
		title: 'Sopravvalutato (non picchiatemi)',
		text: 'Ho letto solo lodi e forse è stato quello il problema. È una buona serie, normale, con due momenti eccellenti. Tutto qui. Adesso mi nascondo.'
	},
	{
		vote: 9,
		title: 'Rispondo a chi l’ha trovato sopravvalutato',
		text: 'Con affetto: hai letto fino al volume {v}? Perché fino a lì quasi quasi ti darei ragione. Poi la storia volta pagina, in tutti i sensi, e capisci che quei capitoli tranquilli servivano a farti abbassare la guardia.'
	},
	{
		vote: 8,
		title: 'Letto in vacanza, finito troppo presto',
		text: 'Avevo portato tre volumi per due settimane. Li ho finiti il secondo giorno e il segnale in spiaggia era quello che era. Scaricate prima di partire, date retta.'
	},
	{
		vote: 7,
		title: 'Simpatia a pacchi',
		text: 'Non resterà nella storia del fumetto, però mi ha messo di buonumore dalla prima all’ultima pagina e oggi non è poco.'
	},
	{
		vote: 10,
		title: 'Da bambina avrei voluto questo',
		text: 'Gente che si arrabbia, ha fame, sbaglia strada, e nessuno che spieghi a una ragazza come dovrebbe essere. L’ho letto in una sera e il giorno dopo l’ho comprato anche per mia nipote.\nNon dategli un’etichetta, dategli una possibilità.'
	},
	{
		vote: 8,
		title: 'Documentatissimo',
		text: 'Mi sono messa a controllare i particolari, per deformazione professionale. Tornano quasi tutti. E dove non tornano, si capisce che è una scelta e non una svista. Chapeau.'
	},
	{
		vote: 6,
		title: 'Sospeso',
		text: 'Il giudizio, non la serie. Ci sono ottime premesse e un paio di scelte che potrebbero diventare geniali oppure disastrose. Ripasso al prossimo volume.'
	},
	{
		vote: 9,
		title: 'Per una volta la gente ha ragione',
		text: 'Diffido di tutto quello che sta in cima alle classifiche. Ho ceduto. Avevate ragione voi, tutti quanti, e adesso devo convivere con questa cosa.'
	},
	{
		vote: 8,
		title: 'Occhio, crea dipendenza',
		text: 'Ho detto «ancora uno» undici volte. Ho le prove: la cronologia di lettura.'
	},
	{
		vote: 3,
		title: 'Che fatica',
		text: 'Dialoghi fitti fitti, carattere piccolo, tre pagine di spiegazioni per aprire una porta. La porta poi era chiusa.'
	},
	{
		vote: 7,
		title: 'Bravi con gli animali',
		text: 'Ogni animale disegnato qui dentro è perfetto, si muove come si muovono gli animali veri. Gli umani sono discreti. Comprerei uno spin-off sul gatto.'
	},
	{
		vote: 9,
		title: 'Quella frase di {c}',
		text: 'L’ho scritta su un foglietto e attaccata al frigo. Non la riporto perché va letta al momento giusto, dopo tutto quello che viene prima. Da sola sembra un biscotto della fortuna, lì ti spacca in due.'
	},
	{
		vote: 8,
		title: 'Due generazioni, un volume solo',
		text: 'Io e mia figlia ce lo litighiamo. Lei dice che {c} ha sempre ragione, io dico che dovrebbe mangiare più verdura. Grazie per le chiacchierate a colazione.'
	},
	{
		vote: 7,
		title: 'Si perde un po’ al centro',
		text: 'Partenza ottima, arrivo ottimo, in mezzo una deviazione che non ho capito. Se vi arenate tenete duro: tre capitoli e si riparte.'
	},
	{
		vote: 10,
		title: 'Lo rileggerei senza ricordare niente',
		text: 'È il complimento più grande che so fare: invidio chi deve ancora cominciare.'
	},
	{
		vote: 8,
		title: 'Scoperto con l’abbonamento',
		text: 'Non l’avrei mai comprato a scatola chiusa. Aperto per curiosità, letto d’un fiato, e ora voglio anche il cartaceo da mettere in vista come una persona colta.'
	},
	{
		vote: 6,
		title: 'Manca qualcosa',
		text: 'È tutto al suo posto: bei disegni, storia ordinata, personaggi simpatici. Eppure chiudo il volume e non ci penso più. Mi serviva una sbavatura, un graffio.'
	},
	{
		vote: 9,
		title: 'Come si fa un primo capitolo',
		text: 'Insegno scrittura a ragazzi di terza media e da quest’anno uso le prime venti pagine di {s}. In venti pagine sappiamo chi è {c}, che cosa vuole, di che cosa ha paura e perché non lo otterrà facilmente. E nessuno l’ha mai detto ad alta voce.\nI ragazzi si lamentano solo quando suona la campanella.'
	},
	{
		vote: 8,
		title: 'Merita la pazienza',
		text: 'Esce quando esce, si sa. Ma ogni volta che arriva un capitolo nuovo mi ricordo perché aspetto.'
	},
	{
		vote: 4,
		title: 'Prima bello, poi boh',
		text: 'Fino al volume {v} ero pronto a consigliarlo a chiunque. Poi entra un personaggio nuovo, si prende tutto lo spazio e degli altri non si sa più niente. Ridatemi {a}!'
	},
	{
		vote: 9,
		title: 'Una colonna sonora muta',
		text: 'Non so come faccia, ma si sente la musica. Ho provato a leggerlo in silenzio e non era silenzio.'
	},
	{
		vote: 7,
		title: 'Buono anche per chi arriva tardi',
		text: 'Avevo paura dei troppi volumi arretrati. Invece si riparte bene quasi ovunque, e ogni ciclo ha un inizio e una fine. Sto recuperando con calma.'
	},
	{
		vote: 8,
		title: 'Le scene a tavola!',
		text: 'Non leggetelo a stomaco vuoto. Dico solo questo: la zuppa del volume {v}. L’ho cucinata. Era meglio disegnata, ma l’ho cucinata.'
	},
	{
		vote: 10,
		title: 'Per mio fratello',
		text: 'Lo leggevamo insieme, un volume a testa e poi scambio. Adesso abitiamo in due città diverse e ci sentiamo il giorno dell’uscita, ognuno con il suo telefono in mano.\nNon so dare un giudizio obiettivo e non voglio darlo.'
	},
	{
		vote: 5,
		title: 'Capisco il successo, non lo condivido',
		text: 'Tecnicamente inattaccabile. Emotivamente un acquario: bello, ma c’è il vetro in mezzo.'
	},
	{
		vote: 8,
		title: 'Nota per chi comincia',
		text: 'Leggete le pagine extra in fondo ai volumi. Sembrano scenette, invece un paio di cose importanti stanno solo lì.'
	},
	{
		vote: 9,
		title: 'Sono entrata per ridere',
		text: 'E sono uscita con una crisi su come tratto le persone a cui voglio bene. Ben fatto, suppongo.\nIl cambio di tono è gestito così bene che non saprei dire in quale pagina avviene. Un momento prima {c} cade in una fontana, un momento dopo hai un nodo in gola.'
	},
	{
		vote: 7,
		title: 'Onesto',
		text: 'Promette avventura, dà avventura. Nessuno finge di star scrivendo un capolavoro e per questo ogni tanto ci va vicino.'
	},
	{
		vote: 6,
		title: 'Letto fino in fondo per ostinazione',
		text: 'La mia, non la loro. Però il penultimo capitolo è bello, quindi forse ho fatto bene.'
	},
	{
		vote: 9,
		title: 'Le mani',
		text: 'Guardate le mani. In tutta la serie nessuno dice mai di essere nervoso, ma lo sai sempre, perché qualcuno sta piegando un tovagliolo o tormentando un bottone.\nSono dettagli che una volta visti non puoi più ignorare, e cambiano il modo in cui leggi {a} dall’inizio.'
	},
	{
		vote: 8,
		title: 'Consigliato da mia nonna',
		text: 'Ha 78 anni, legge sul tablet con i caratteri giganti e mi ha detto: «Questo è fatto bene». Cosa dovrei aggiungere io?'
	},
	{
		vote: 2,
		title: 'Abbandonato due volte',
		text: 'La seconda per essere sicuro. Ora lo sono.'
	},
	{
		vote: 9,
		title: 'Datemi il prossimo volume. Adesso.',
		text: 'Non si può chiudere così. Non è legale. {c} apre la porta e FINE? Ho girato pagina tre volte pensando a un errore di caricamento.'
	},
	{
		vote: 8,
		title: 'Politica, ma con il cuore',
		text: 'Trattati, alleanze, tasse sul sale. Detto così pare un manuale e invece ero lì a mordermi le unghie durante una riunione. Chi scrive sa che dietro ogni firma c’è qualcuno che ci rimette.'
	},
	{
		vote: 7,
		title: 'Promette bene',
		text: 'Siamo ancora all’inizio, ma se mantiene anche solo metà di quello che ha apparecchiato ci sarà da divertirsi. Segnato tra quelli da seguire.'
	},
	{
		vote: 10,
		title: 'Cinque stelle? Dieci!',
		text: 'Appena finito, non sono lucido, scrivo di getto: BELLO. BELLO. La scena del ponte, {a} che torna indietro, la lettera. Domani aggiungo una recensione seria.\nAggiornamento: è domani e non ho niente di serio da aggiungere. BELLO.'
	},
	{
		vote: 8,
		title: 'Funziona anche da solo',
		text: 'Mi avevano detto che senza aver letto {o} non avrei capito niente. Falso! Ci sono due strizzate d’occhio e stop. Buttatevi.'
	},
	{
		vote: 6,
		title: 'Più stile che sostanza',
		text: 'Ogni tavola è un poster. Il guaio è che i poster non si parlano tra loro. Lo sfoglio volentieri, lo leggo meno volentieri.'
	},
	{
		vote: 9,
		title: 'Non fatevi ingannare dal tono leggero',
		text: 'Le prime pagine sembrano una passeggiata. C’è un motivo se tutti quelli che l’hanno finito ve lo consigliano con un sorriso strano. Io ora ho lo stesso sorriso.'
	},
	{
		vote: 7,
		title: 'Migliora quando smette di spiegare',
		text: 'Dal volume {v} si fida di più di chi legge e fa un salto enorme. Se vi pesa la voce narrante, sappiate che poi tace.'
	},
	{
		vote: 8,
		title: 'Un brindisi alla squadra',
		text: 'Non c’è un solo personaggio che risolva tutto. Ognuno fa il suo pezzetto, qualcuno lo fa male, gli altri rimediano. In ufficio da noi non succede mai.'
	},
	{
		vote: 9,
		title: 'Mi mancano già',
		text: 'Finito ieri sera. Stamattina, in metropolitana, ho pensato «chissà che fa {c}». Ecco. Serve altro?'
	},
	{
		vote: 5,
		title: 'Buon soggetto, cattive abitudini',
		text: 'Ogni capitolo riassume quello prima. Letto a puntate avrà senso, letto in fila è come avere accanto uno zio che ti racconta il film mentre lo guardi.'
	},
	{
		vote: 8,
		title: 'Elegante',
		text: 'La parola è questa. Nessuno alza la voce, nemmeno il disegno, e alla fine ti accorgi che è passato un uragano.'
	},
	{
		vote: 9,
		title: 'Iniziato per scommessa',
		text: 'Ho perso, e devo una pizza a Martina. Anzi due, perché ho già preso anche il seguito.'
	},
	{
		vote: 7,
		title: 'Per le sere di pioggia',
		text: 'Tè, plaid, due volumi. Non chiede altro e non promette altro. Qualche ingenuità nei dialoghi, perdonata.'
	},
	{
		vote: 10,
		title: 'Uno di quelli che restano',
		text: 'Scrivo dopo una settimana, apposta, per vedere se l’entusiasmo passava. Non è passato.\nMi resta il modo in cui {s} tratta il tempo: gli anni passano davvero, i personaggi cambiano casa, idee, taglio di capelli. Nessuno resta fermo ad aspettare che la trama lo chiami.\nE mi resta {a} sul tetto, che guarda le luci e non dice niente. La migliore ultima vignetta che io ricordi.'
	},
	{
		vote: 8,
		title: 'Ottimo da ascoltare a voce alta',
		text: 'Lo leggiamo in due, facendo le voci. {c} tocca sempre a me. Provateci, i dialoghi sembrano scritti apposta.'
	}
];
