/** Text fragments from which the series are generated that aren't written by hand. */

export const heroes = [
	['La cartografa', 'Una cartografa che non ha mai lasciato la sua stanza', 'Avventura'],
	['Il guardiano notturno', 'Un guardiano notturno con la paura del buio', 'Mistero'],
	['La sarta dei venti', 'Una sarta capace di cucire il vento', 'Fantasy'],
	['Il pugile gentile', 'Un pugile che chiede scusa prima di ogni gancio', 'Sportivo'],
	['La dottoressa Brina', 'Una dottoressa che cura soltanto malattie immaginarie', 'Commedia'],
	['Il postino del cratere', 'Un postino che consegna lettere dentro un vulcano', 'Avventura'],
	[
		'Le gemelle Quarzo',
		'La maggiore delle gemelle Quarzo, famose per non essersi mai parlate,',
		'Drammatico'
	],
	[
		'Il professor Lumaca',
		'Un inventore lentissimo, sempre in anticipo sul proprio secolo,',
		'Umoristico'
	],
	['La ladra di campane', 'Una ladra che ruba solo cose rumorose', 'Azione'],
	['Il cavaliere in affitto', 'Un cavaliere a noleggio, armatura inclusa,', 'Fantasy'],
	['La pilota dei sogni lucidi', 'Una pilota che vola meglio da addormentata', 'Fantascienza'],
	[
		'Il cuoco senza gusto',
		"Un cuoco che ha perso il senso del gusto ma non l'orgoglio",
		'Vita quotidiana'
	],
	['La violinista muta', 'Una violinista che ha giurato di non suonare più', 'Musicale'],
	["L'ispettore Ginepro", 'Un ispettore in pensione da un solo giorno', 'Poliziesco'],
	['La ragazza cometa', 'Una ragazza che torna in città ogni settantasei giorni', 'Romantico'],
	['Il becchino ottimista', 'Un becchino con una parola buona per tutti', 'Horror'],
	['La regina in incognito', 'Una regina stanca di inchini', 'Storico'],
	['Il domatore di scale mobili', 'Un manutentore che sussurra alle macchine', 'Fantascienza'],
	[
		'La portiera di ghiaccio',
		'Una portiera di hockey che non para dal giorno del suo compleanno',
		'Sportivo'
	],
	['Il cacciatore di echi', 'Un cacciatore di echi, ultimo del suo mestiere,', 'Soprannaturale'],
	['La maestra del bosco', 'Una maestra con una classe di ventidue lupi', 'Bambini'],
	['Il pistolero timido', 'Un pistolero che arrossisce a ogni duello', 'Western'],
	['La banditrice Malva', 'Una banditrice che restituisce sempre il resto', 'Western'],
	["L'archivista dei baci", "Un archivista che cataloga l'amore degli altri", 'Romantico']
] as const;

/**
 * Predicates in the third person that continue the second text of a hero: "Un pugile che chiede
 * scusa prima di ogni gancio" and "firma un contratto senza leggere il retro" form one sentence.
 * They start in lower case and have no full stop. Where a text ends in a comma, it closes an
 * inserted phrase, so that more words can follow; without it the sentence would lack its second
 * comma. The length matters for a seeded `pick`: a draw of 0.5 gives index 5 with 11 entries, but
 * index 6 with 12, so an added entry can change texts that were generated before.
 */
export const aims = [
	'accetta un lavoro per una sola notte',
	'cerca qualcuno che porta il suo stesso nome',
	'deve restituire un favore vecchio di dieci anni',
	'arriva per sbaglio, con la valigia di un altro,',
	'apre una bottega che nessuno ha chiesto',
	'promette di restare fino alla prima neve',
	'vince alla lotteria una casa già abitata',
	'insegue un debito di tre monete',
	'si nasconde da una profezia poco lusinghiera',
	"torna dopo vent'anni e trova tutto uguale, tranne sé,",
	'firma un contratto senza leggere il retro'
] as const;

/**
 * For each place: its bare name, then a phrase that can end a sentence about it. The phrase
 * includes the preposition because Italian changes it with the name: "a Valdombra", "ad Acquarossa
 * Sud", "sull'Isola Ferma", "nel distretto Tessuto Nove". It can't be derived from the first text,
 * so a new entry needs both. The phrase starts in lower case and has no full stop, like the aims,
 * and contains the bare name, so a text that uses both mentions the place twice.
 */
export const places = [
	['Valdombra', "a Valdombra, dove gli orologi vanno all'indietro"],
	['Porto Sgombro', 'a Porto Sgombro, la città che odora di pioggia e frittura'],
	['Nuova Selene', 'su Nuova Selene, colonia lunare con un solo bar'],
	['Montescuro Alto', 'a Montescuro Alto, raggiungibile soltanto in discesa'],
	['Hikarigaoka', 'a Hikarigaoka, quartiere dove i lampioni votano'],
	['Settecani', 'a Settecani, che di cani ne ha otto e non sa spiegarlo'],
	['Isola Ferma', "sull'Isola Ferma, che ogni mattina è un po' più a sud"],
	['Borgo Lucertola', 'a Borgo Lucertola, il paese con più sedie che abitanti'],
	['Tessuto Nove', 'nel distretto Tessuto Nove, cucito tra due autostrade'],
	['Acquarossa Sud', 'ad Acquarossa Sud, capolinea di tutte le scuse'],
	['Yamikawa', 'a Yamikawa, lungo il fiume che scorre solo di notte'],
	['Fossa Allegra', 'a Fossa Allegra, miniera di storie mai esistite'],
	['Città Vapore', 'a Città Vapore, dove si respira a gettoni'],
	['Castel Sospiro', 'a Castel Sospiro, fortezza difesa da una sola oca'],
	['Quota Zero', 'a Quota Zero, la base polare con la vista migliore sul niente'],
	['Mirabolano', 'a Mirabolano, dove gli alberi danno frutti già sbucciati'],
	['Haneda Bassa', 'a Haneda Bassa, sotto le rotte degli aerei di carta'],
	['Rocca Tamburo', 'a Rocca Tamburo, che nei giorni di vento si sente fino al mare'],
	['Lago Spillo', 'al Lago Spillo, così piccolo che ha un solo pesce, molto rispettato'],
	['Bassa Marea', 'a Bassa Marea, villaggio visibile sei ore al giorno'],
	['Orto Stellare', "nell'Orto Stellare, ultima serra prima del vuoto"],
	['Trecolli', 'a Trecolli, dove il quarto colle è un segreto di famiglia'],
	['Ginkgo Est', 'a Ginkgo Est, la fermata che nessuno ammette di conoscere'],
	['Ponterotto', 'a Ponterotto, diviso in due da una lite del Seicento'],
	['Sabbiafina', 'a Sabbiafina, cittadina balneare senza più il mare'],
	['Corvaglia', 'a Corvaglia, il posto dove finiscono i calzini spaiati'],
	['Nidofreddo', 'a Nidofreddo, abbarbicata su un albero che non perde le foglie'],
	['Miniera Celeste', "alla Miniera Celeste, dove si scava verso l'alto"],
	['Stella di Sotto', 'a Stella di Sotto, gemella povera di Stella di Sopra']
] as const;

/**
 * For each object: title, the same as the second part of a title ("… e l'ultimo traghetto"), plot
 * sentence, genre.
 */
export const things = [
	[
		"L'ultimo traghetto",
		"l'ultimo traghetto",
		"Poi l'ultimo traghetto attracca vuoto, con il motore acceso e la tavola apparecchiata.",
		'Mistero'
	],
	[
		'Il violino di ghiaccio',
		'il violino di ghiaccio',
		'Un violino di ghiaccio suona da solo, e si scioglie una nota alla volta.',
		'Musicale'
	],
	[
		'La porta numero zero',
		'la porta numero zero',
		'In fondo al corridoio compare una porta in più, e dalla serratura qualcuno saluta per nome.',
		'Horror'
	],
	[
		'Il drago di porcellana',
		'il drago di porcellana',
		'Il drago di porcellana sulla mensola ha cambiato posa, ed è la terza volta questa settimana.',
		'Fantasy'
	],
	[
		'Duecento palloncini rossi',
		'duecento palloncini rossi',
		'Duecento palloncini rossi atterrano in piazza, ognuno con una confessione legata al filo.',
		'Romantico'
	],
	[
		'Il quaderno delle scuse',
		'il quaderno delle scuse',
		'Un quaderno elenca tutte le scuse che nessuno ha mai avuto il coraggio di fare: la prossima è la sua.',
		'Drammatico'
	],
	[
		'La coppa ammaccata',
		'la coppa ammaccata',
		"In palio c'è una coppa ammaccata, e un'intera città disposta a tutto pur di non perderla di nuovo.",
		'Sportivo'
	],
	[
		'Il treno di carta',
		'il treno di carta',
		'Un treno di carta parte in orario, con a bordo tutti quelli che avevano detto "un giorno".',
		'Avventura'
	],
	[
		'La bomba profumata',
		'la bomba profumata',
		'Qualcuno ha nascosto una bomba che profuma di pane, e nessuno ha voglia di allontanarsi.',
		'Azione'
	],
	[
		'Il satellite innamorato',
		'il satellite innamorato',
		"Un vecchio satellite trasmette canzoni d'amore sulla frequenza della polizia.",
		'Fantascienza'
	],
	[
		'La torta del giudizio',
		'la torta del giudizio',
		'A decidere tutto sarà una torta, ventidue strati e nessun testimone.',
		'Commedia'
	],
	[
		'Il mantello al contrario',
		'il mantello al contrario',
		'Il mantello magico funziona solo al contrario: rende visibile chi voleva sparire.',
		'Umoristico'
	],
	[
		'La campana sommersa',
		'la campana sommersa',
		'Sotto il lago una campana suona le ore giuste per la prima volta dopo un secolo.',
		'Soprannaturale'
	],
	[
		'Il fucile di zucchero',
		'il fucile di zucchero',
		'Il duello è fissato a mezzogiorno, con fucili di zucchero e un sole che non perdona.',
		'Western'
	],
	[
		"La chiave d'inverno",
		"la chiave d'inverno",
		"Una chiave fredda come gennaio apre l'unica stanza in cui è ancora estate.",
		'Fantasy'
	],
	[
		'Il processo alla Luna',
		'il processo alla Luna',
		'La Luna è accusata di complicità, e la difesa non ha ancora un alibi.',
		'Poliziesco'
	],
	[
		'Il diario del re bambino',
		'il diario del re bambino',
		"Il diario di un re di nove anni rivela che la guerra dei cent'anni era cominciata per una merenda.",
		'Storico'
	],
	[
		'Le scarpe parlanti',
		'le scarpe parlanti',
		"Un paio di scarpe racconta dov'è stato, e non tutti vogliono saperlo.",
		'Bambini'
	],
	[
		'La lista della spesa',
		'la lista della spesa',
		'Su una lista della spesa dimenticata, tra latte e uova, spunta la parola "perdonare".',
		'Vita quotidiana'
	],
	[
		"L'ombra in prestito",
		"l'ombra in prestito",
		"Qualcuno chiede in prestito la sua ombra, e non la riporta all'ora stabilita.",
		'Thriller'
	],
	[
		'Il motore a sospiri',
		'il motore a sospiri',
		'Il nuovo motore funziona a sospiri, e la benzina dei cuori infranti è già alle stelle.',
		'Fantascienza'
	],
	[
		"L'oca indovina",
		"l'oca indovina",
		"Un'oca predice il futuro con settimane di anticipo, ma solo a chi non glielo chiede.",
		'Umoristico'
	],
	[
		'La maschera gentile',
		'la maschera gentile',
		'La maschera che indossa per caso sorride da sola, e conosce tutti i segreti della festa.',
		'Horror'
	],
	[
		"Il campione d'argilla",
		"il campione d'argilla",
		"L'avversario è fatto di argilla, non si stanca mai e ha un disperato bisogno di un amico.",
		'Azione'
	],
	[
		'La radio dei gatti',
		'la radio dei gatti',
		'Alle tre di notte i gatti del quartiere trasmettono un notiziario, e oggi parlano di chi ascolta.',
		'Mistero'
	],
	[
		'Il ponte di un minuto',
		'il ponte di un minuto',
		'Ogni sera per un minuto appare un ponte: basta per attraversarlo, non per tornare.',
		'Drammatico'
	],
	[
		'Il valzer delle gru',
		'il valzer delle gru',
		'Al porto le gru ballano il valzer, e una di loro ha appena scelto un cavaliere.',
		'Romantico'
	],
	[
		'La pioggia in scatola',
		'la pioggia in scatola',
		'Qualcuno vende pioggia in scatola, e la siccità comincia a sembrare un affare.',
		'Thriller'
	],
	[
		'Il gigante in ascensore',
		'il gigante in ascensore',
		"Un gigante è bloccato in ascensore, e nell'attesa racconta com'è andata davvero.",
		'Commedia'
	],
	[
		'I sette bottoni',
		'i sette bottoni',
		"Sette bottoni d'osso, sette porte, e un cappotto che si ricorda di tutti i suoi padroni.",
		'Avventura'
	],
	[
		"L'aquilone di rame",
		"l'aquilone di rame",
		'Un aquilone di rame cattura un fulmine che ha qualcosa da dire.',
		'Soprannaturale'
	]
] as const;

/**
 * None of these titles names a character or a place, so each fits a series of any genre. They
 * carry no chapter number either. There are 36 different ones, so a series with more chapters than
 * that can't have a different title from this list for each. One ends in a question mark and
 * others contain commas or apostrophes: they are texts to show, not keys or file names.
 */
export const chapterTitles = [
	'La porta sul retro',
	'Pioggia di martedì',
	'Chi ha spento la luce?',
	'Un tè per due, forse tre',
	'Non guardare giù',
	'Il conto, per favore',
	'Quello che resta nel cassetto',
	'Prove generali',
	"Mezz'ora di coraggio",
	'La strada più lunga',
	'Una cosa da niente',
	'Il nome sbagliato',
	'Vento contrario',
	'Pane e segreti',
	"Dopo l'ultimo treno",
	'Tutti a tavola',
	'La prima neve',
	'Un posto libero',
	'Silenzio in aula',
	'Le scale di servizio',
	'Conta fino a sette',
	'Il sorriso del lupo',
	'Lettera senza firma',
	'Quasi amici',
	'La stanza accanto',
	'Rumore di passi',
	'Il giorno del mercato',
	'Ancora un giro',
	'Non è come sembra',
	'Il mare, finalmente',
	'Ombre lunghe',
	'La promessa',
	'Fuori orario',
	'Istruzioni per cadere',
	'Il peso di una piuma',
	'Ritorno a casa'
] as const;

/**
 * The order groups the names by origin, although nothing in the data marks the groups: 18 Italian
 * names in alphabetical order, then Japanese, Korean and Chinese ones. A new name belongs in its
 * group, since code that relies on positions would otherwise mix them. With the 28 surnames below,
 * the 30 names allow 840 combinations. If the same combination is used for two authors,
 * seedCatalogue stores them as one, because it tells authors apart by name alone.
 */
export const firstNames = [
	'Alma',
	'Bruno',
	'Cleto',
	'Dafne',
	'Elvira',
	'Furio',
	'Ginevra',
	'Ivo',
	'Livia',
	'Mirko',
	'Nora',
	'Orso',
	'Priska',
	'Rocco',
	'Selma',
	'Tullio',
	'Vanda',
	'Zeno',
	'Aiko',
	'Haruto',
	'Kiyomi',
	'Noboru',
	'Sachi',
	'Takumi',
	'Ji-won',
	'Min-seo',
	'Seung',
	'Mei',
	'Jun',
	'Xiang'
] as const;

/**
 * Grouped like the first names, with 18 Italian surnames at the start, but the later groups have
 * other sizes: the Japanese ones take the indexes 18 to 22 here and 18 to 23 above. The same index
 * in both lists therefore doesn't always give a matching pair. "Bramante Neri" contains a space,
 * so a full name can't be split reliably at its last space. Like the other lists, this one is
 * read-only for the type checker: sorting it in place or adding to it at run time doesn't compile,
 * so code must work on a copy.
 */
export const lastNames = [
	'Acquaviola',
	'Bramante Neri',
	'Calicanto',
	'Dellaruota',
	'Falcomarino',
	'Gattabuia',
	'Lunardelli',
	'Malvarosa',
	'Nontiscordar',
	'Ortolanza',
	'Pietralata',
	'Quercetano',
	'Rovistagno',
	'Salicornia',
	'Tramontin',
	'Ulivastri',
	'Ventaglieri',
	'Zafferana',
	'Amagawa',
	'Fujisora',
	'Hoshikage',
	'Mizutsuki',
	'Yukimori',
	'Baekseol',
	'Dalgyeol',
	'Haesong',
	'Lanfeng',
	'Qiushui'
] as const;
