/**
 * Holds the hand-written entries of the seed catalogue: Italian titles and plots with their
 * classification, editor and cast, built once when the module loads and exported as two arrays. A
 * small positional helper turns seven strings into one object and splits three of them into lists,
 * so that an entry stays a compact row of text. The second array continues a saga that begins in
 * the first, and its texts refer back to it. Importers share the same arrays and objects, so a
 * change made to one at run time is seen by the others. Entries carry no identifier, path name,
 * price or date.
 */
export interface WrittenSerie {
	/**
	 * No title occurs twice across the two arrays, and no other field identifies an entry, so a
	 * new title should be unique as well. Titles are kept whole: the comma in 'Sottovoce, Hanabi'
	 * is part of the text and does not separate anything. They also contain colons, apostrophes,
	 * accents and an ampersand, and one runs to more than 150 characters, so code that turns a
	 * title into a path or fits it into a layout has to cope with all of these.
	 */
	title: string;
	/**
	 * A single value, never split. The type accepts any string, so a misspelling would compile and
	 * simply form a new category. 'Girandola' is a category here, but it is also the name of a
	 * character and the start of a title, so match it against this field and not against the
	 * entry's text as a whole. In the present data the entries of 'Webcomic', 'Manhwa', 'Manhua'
	 * and 'Girandola' each stay with one editor per category, while 'Manga', 'Comics', 'Italiano'
	 * and 'Graphic Novel' are spread over several.
	 */
	category: string;
	/**
	 * Each entry has two genres, in the order they were written. The same pair can appear in
	 * either order: one entry has 'Fantascienza, Drammatico' and another 'Drammatico,
	 * Fantascienza', so compare them without regard to position when looking for related series.
	 * Values are matched by exact spelling; 'Umoristico' and 'Commedia' are separate genres, not
	 * two spellings of one.
	 */
	genres: string[];
	/**
	 * Also two per entry, but from a looser vocabulary that mixes readership ('Seinen', 'Shojo'),
	 * setting ('Spazio', 'Medioevo') and theme ('Cucina', 'Amicizia'). No subgenre is spelled
	 * exactly like a genre, which lets the two lists be merged without clashes. Partial matching
	 * would blur them, though: 'Fantasy urbano' contains the genre 'Fantasy', and 'Mistero
	 * spaziale' contains 'Mistero'. Several values, such as 'Mecha' and 'Calcio', are used by one
	 * series only, so a filter on them yields a single result.
	 */
	subgenres: string[];
	/**
	 * Just the name, repeated in full in each entry. Series belong to the same editor only if the
	 * strings are identical, so renaming one means changing every entry that uses it, in both
	 * arrays. This is not the shape that makeVolumes reads: there a series has a list of editors,
	 * each wrapping an object with `_id` and `name`, so this string has to be converted before
	 * volumes can be built. All the titles that name Kessandra share one editor.
	 */
	editor: string;
	/**
	 * Three names per entry, in written order. They are display names, not keys, because some
	 * recur in unrelated series: 'Bullone' and 'La Voce' each appear in two, once in either array.
	 * Not every name is a person; a hedge, a lighthouse and a train seat are listed too. A name
	 * may also equal a label from another field, as 'Giallo' is both a character and a subgenre.
	 * Since the names are cut at a comma followed by a space, a name cannot contain that sequence
	 * itself.
	 */
	cast: string[];
	/**
	 * Plain text in one paragraph, without markup or line breaks. It usually repeats names from
	 * the cast, so renaming a character means editing both fields. Some plots lean on other text
	 * as well: the one about the umbrella comments on its own long title, and the one about
	 * Kessandra's pupils is set thirty years after the lost routes, which is the title of another
	 * entry. Commas are free to use here because this argument is not split.
	 */
	plot: string;
}

/**
 * Splits genres, subgenres and cast at a comma plus one space, without trimming: 'Cucina, Seinen'
 * becomes ['Cucina', 'Seinen'], whereas 'Cucina,Seinen' would stay one item. An empty argument
 * would give a list with one empty string, not an empty list, so an entry without subgenres cannot
 * be expressed that way. All seven parameters are strings, so the compiler does not notice two
 * that are swapped; keep to the order title, category, genres, subgenres, editor, cast, plot. As a
 * `const` it must stay above the two arrays, whose initialisers call it while the module loads;
 * further down, loading would throw a ReferenceError.
 */
const serie = (
	title: string,
	category: string,
	genres: string,
	subgenres: string,
	editor: string,
	cast: string,
	plot: string
): WrittenSerie => ({
	title,
	category,
	genres: genres.split(', '),
	subgenres: subgenres.split(', '),
	editor,
	cast: cast.split(', '),
	plot
});

/**
 * The entries are mixed rather than grouped by category or editor, so a slice from the start
 * already shows some variety: the first five cover four categories. Three entries here belong to
 * the Kessandra saga, and with the five in the array below the saga has eight. All eight carry her
 * name in the title, but the one about her pupils leaves her out of the cast, so selecting the
 * saga by cast would miss it. Apostrophes are straight in this array and typographic in several
 * plots of the other, so a text search across both has to allow for either form.
 */
export const writtenSeries: WrittenSerie[] = [
	serie(
		'La panetteria in fondo al mare',
		'Manga',
		'Fantasy, Vita quotidiana',
		'Cucina, Seinen',
		'Hoshimori',
		'Nami, Zio Branzo, Oto',
		"Ogni notte, quando la marea copre il molo, Nami accende il forno di una panetteria che sta a undici metri di profondità. I clienti pagano con ricordi d'infanzia, e oggi qualcuno le ha dato per sbaglio uno dei suoi."
	),
	serie(
		'Capitan Ritardo',
		'Comics',
		'Umoristico, Azione',
		'Supereroi, Viaggi nel tempo',
		'Tuonoblu',
		'Ettore Lampo, Sveglia, Dottor Puntuale',
		'Ettore può fermare il tempo, ma solo per undici secondi e sempre undici secondi troppo tardi. La città lo ama lo stesso: nessuno consola i passanti bene come lui.'
	),
	serie(
		'Il robot che temeva i temporali',
		'Manga',
		'Fantascienza, Drammatico',
		'Mecha, Seinen',
		'Kawabune',
		'Unità 88, Miko, Capitano Arashi',
		"Alto quaranta metri e costruito per difendere la costa, l'Unità 88 si nasconde sotto un ponte al primo tuono. L'unica che riesce a farlo uscire è Miko, otto anni, che dei fulmini conosce tutti i nomi."
	),
	serie(
		"Un'estate a Roccasalmastra",
		'Italiano',
		'Drammatico, Romantico',
		'Adolescenza, Famiglia',
		'Ponte di Sale',
		'Delia, Tommaso, Nonna Ines',
		'Delia torna nel paese della nonna per svuotare la casa e ripartire in tre giorni. Nella credenza trova ventisei lettere mai spedite, tutte indirizzate al farmacista che le sta vendendo i cerotti.'
	),
	serie(
		'Cuore a bassa batteria',
		'Webcomic',
		'Romantico, Commedia',
		'Cyberpunk, Colleghi',
		'Mirovale',
		'Gioia, Led, Signora Volt',
		"Gioia ripara cuori artificiali in un chiosco della metropolitana, uno sconto ogni dieci battiti. Poi arriva Led, che ha l'otto per cento di carica e nessuna intenzione di collegarsi a una presa."
	),
	serie(
		'Club di nuoto per fantasmi',
		'Manga',
		'Sportivo, Soprannaturale',
		'Scolastico, Shonen',
		'Hoshimori',
		'Riku, Capitana Yuzu, Il Bidello',
		"La piscina del liceo è chiusa dal 1987, eppure ogni venerdì qualcuno batte il record dei cento metri. Riku, che non sa nuotare, diventa l'allenatore della squadra più leggera del campionato."
	),
	serie(
		'Nonna Dinamite',
		'Comics',
		'Azione, Commedia',
		'Famiglia, Supereroi',
		'Tuonoblu',
		'Armida, Pulce, Il Geometra',
		"Armida ha settantanove anni, un'anca nuova e un passato da artificiera che i nipoti credevano una favola. Quando il Geometra vuole spianare il quartiere, lei tira fuori la borsa dell'uncinetto, quella pesante."
	),
	serie(
		'La spadaccina miope',
		'Manga',
		'Avventura, Storico',
		'Arti marziali, Shojo',
		'Kawabune',
		'Tsuru, Maestro Ohara, Gonbei',
		'Tsuru è la lama più veloce delle isole, ma da lontano saluta i nemici e sfida gli attaccapanni. Un ottico ambulante le offre un paio di lenti in cambio di un solo duello, contro suo padre.'
	),
	serie(
		'Marea nera su Porto Fuliggine',
		'Comics',
		'Poliziesco, Thriller',
		'Noir, Giallo',
		'Officina Tredicilune',
		'Vera Catrame, Ispettor Molo, Lisca',
		'A Porto Fuliggine le onde restituiscono tutto tranne i colpevoli. Vera Catrame, ex palombara e detective per debiti, trova sul fondale un ufficio identico al suo, con dentro un caffè ancora caldo.'
	),
	serie(
		'Il mio coinquilino sorge a mezzanotte',
		'Webcomic',
		'Commedia, Soprannaturale',
		'Vampiri, Slice of life',
		'Mirovale',
		'Bea, Vladimiro, Il Condominio',
		"L'annuncio diceva: uomo ordinato, non fumatore, orari particolari. Bea scopre che Vladimiro ha quattrocento anni, una bara a una piazza e mezza e paura dell'amministratore di condominio."
	),
	serie(
		"L'astronauta dell'ultimo piano",
		'Graphic Novel',
		'Drammatico, Fantascienza',
		'Famiglia, Spazio',
		'Il Pesce Astronomo',
		'Saverio, Lidia, Laika Due',
		"Da quando è vedovo Saverio non scende più in strada: ha trasformato l'appartamento in una capsula e comunica solo via radio. La bambina del terzo piano risponde, convinta di parlare con la Luna."
	),
	serie(
		'Kitsune & Associati',
		'Manga',
		'Commedia, Soprannaturale',
		'Folklore, Seinen',
		'Hoshimori',
		'Avvocata Inari, Kento, Giudice Tanuki',
		'Lo studio legale più piccolo di Kyoto difende solo spiriti, e accetta pagamenti in tofu fritto. Kento, tirocinante umano, perde la prima causa contro una teiera e scopre che la teiera aveva ragione.'
	),
	serie(
		'Brigata Minestrone',
		'Italiano',
		'Avventura, Bambini',
		'Cucina, Amicizia',
		'Lupo e Mirtillo',
		'Porro, Zucchina, Il Cuoco Grigio',
		'Cinque bambini, una cucina abbandonata e un torneo che mette in palio la mensa della scuola. Hanno una pentola, nessuna ricetta e un avversario che sa cucinare soltanto cose grigie.'
	),
	serie(
		'Le mille e una fermata',
		'Manhwa',
		'Fantasy, Mistero',
		'Viaggi, Slice of life',
		'Zenzero Fumetti',
		'Ha-neul, Il Controllore, Signora Baek',
		"L'autobus notturno 1001 non compare su nessun orario, ma si ferma sempre dove hai preso la decisione sbagliata. Ha-neul ha un abbonamento mensile e ventinove notti per trovare la fermata giusta."
	),
	serie(
		'Reincarnato come ombrello nel regno dove non piove mai, ho aperto un ufficio postale e adesso la principessa, il drago e tre ispettori del fisco vogliono tutti spedire la stessa lettera',
		'Manga',
		'Commedia, Fantasy',
		'Isekai, Shonen',
		'Sassofono Blu',
		'Ombrello, Principessa Arsa, Drago Bollo',
		"Il titolo racconta i primi due capitoli, ma tace della cosa più importante: che cosa c'è scritto nella lettera. Un'epopea di timbri, nuvole mancanti e raccomandate con ricevuta di ritorno."
	),
	serie(
		'Il sindaco dei mostri',
		'Comics',
		'Horror, Umoristico',
		'Politica, Folklore',
		'Officina Tredicilune',
		'Gualtiero Zanna, Assessora Bruma, Quello Sotto',
		"Eletto per un solo voto, il suo, Gualtiero Zanna promette strade illuminate a un paese che vive di buio. L'opposizione abita nel lago, e non ha ancora concesso la vittoria."
	),
	serie(
		'Lettere a una balena',
		'Manga',
		'Drammatico, Vita quotidiana',
		'Josei, Mare',
		'Hoshimori',
		'Sayo, Il Postino Hideo, Ventinove',
		"Sayo scrive ogni settimana alla balena che da bambina l'ha riportata a riva. Da un mese qualcuno risponde, con una grafia incerta e l'inchiostro che sa di sale."
	),
	serie(
		'Fuorigioco a Montecanapo',
		'Italiano',
		'Sportivo, Commedia',
		'Calcio, Paese',
		'Torre Obliqua',
		'Mister Bruschi, Dora, Padre Anselmo',
		"Il campo di Montecanapo è in salita, e la squadra vince solo il primo tempo. L'arrivo di Dora, portiera e geologa, convince il mister che il problema non è la tattica ma la montagna."
	),
	serie(
		'Principessa in prova',
		'Webcomic',
		'Romantico, Fantasy',
		'Isekai, Corte',
		'Mirovale',
		'Marta, Re Ottone, Sir Glifo',
		"Marta firma un contratto a termine da principessa: tre mesi, ferie escluse, corona in comodato d'uso. Il regno è splendido, il drago è sindacalizzato e il principe ha fatto domanda per lo stesso posto."
	),
	serie(
		'Ferro e cannella',
		'Comics',
		'Western, Romantico',
		'Steampunk, Cucina',
		'Casa Lanterna',
		'Calamity Rosa, Bullone, Sceriffo Ostia',
		"Calamity Rosa attraversa il deserto con un forno a vapore e la fama di aver sparato a un soufflé. Nella città di Ultimo Morso cerca l'uomo che le ha rubato la ricetta, e forse anche il cuore."
	),
	serie(
		'Portiere di notte al Grand Hotel Tengu',
		'Manga',
		'Mistero, Soprannaturale',
		'Folklore, Lavoro',
		'Kawabune',
		'Satoru, Direttrice Karasu, Ospite 404',
		'Regola uno: non chiedere mai agli ospiti da quanto tempo sono morti. Regola due: la stanza 404 non esiste, quindi smetti di portarle la colazione, Satoru.'
	),
	serie(
		'Girandola e il circo delle pulci giganti',
		'Girandola',
		'Bambini, Umoristico',
		'Animali, Circo',
		'Girandola Editore',
		'Girandola, Pulcherrima, Il Barone Tappo',
		'Girandola suona così male che gli elefanti si sono licenziati, e il circo ha assunto le pulci. Peccato che qualcuno le abbia nutrite con il lievito.'
	),
	serie(
		'Polvere di cometa',
		'Comics',
		'Fantascienza, Avventura',
		'Spazio, Pirati',
		'Tuonoblu',
		'Capitana Orsa, Bip, Ammiraglio Vuoto',
		"La ciurma della Lucciola raccoglie code di comete per venderle come glitter ai pianeti in festa. Nell'ultima coda c'è un messaggio, e porta la data di domani."
	),
	serie(
		'Il ramen del drago stonato',
		'Manga',
		'Vita quotidiana, Musicale',
		'Cucina, Fantasy urbano',
		'Hoshimori',
		'Genta, Ryu, Critico Umami',
		'Genta serve il miglior brodo del quartiere perché sotto la cucina dorme un drago che lo scalda cantando. Il drago però è stonato, i vicini hanno chiamato i vigili e domani arriva il critico.'
	),
	serie(
		'Sette vedove e un tango',
		'Graphic Novel',
		'Commedia, Mistero',
		'Giallo, Terza età',
		'Ponte di Sale',
		'Olimpia, Teresa, Maresciallo Bo',
		'Sette signore scoprono al corso di tango di aver sposato, in anni diversi, lo stesso uomo. Il problema non è che sia morto: è che balla ancora, e piuttosto bene.'
	),
	serie(
		'Il torneo dei maghi disoccupati',
		'Manhwa',
		'Azione, Fantasy',
		'Magia, Arti marziali',
		'Zenzero Fumetti',
		'Do-jin, Strega Mun, Agente Seok',
		"Con l'arrivo degli incantesimi in abbonamento, diecimila maghi hanno perso il posto. Do-jin sa fare una sola magia, riscaldare il riso, e dovrà bastargli per arrivare in finale."
	),
	serie(
		'La biblioteca con le gambe',
		'Girandola',
		'Bambini, Avventura',
		'Libri, Viaggi',
		'Girandola Editore',
		'Ada, Scaffale, Il Signor Polvere',
		'Quando il comune decide di chiuderla, la biblioteca si alza in piedi e se ne va. Ada, che doveva restituire un libro in ritardo di due anni, la rincorre per mezzo mondo.'
	),
	serie(
		'Pugni di zucchero',
		'Manga',
		'Sportivo, Commedia',
		'Pugilato, Shonen',
		'Sassofono Blu',
		'Daichi, Mamma Fujiko, Toro Kuro',
		'Daichi ha un gancio che stende i campioni e una pasticceria che non può permettersi mani fasciate. Di giorno decora torte nuziali, di notte combatte per pagare la panna.'
	),
	serie(
		'Ufficio Oggetti Incantati Smarriti',
		'Webcomic',
		'Fantasy, Mistero',
		'Magia, Lavoro',
		'Mirovale',
		'Nico, Ispettrice Fibula, Guanto',
		'Allo sportello sei si ritirano scope, profezie e un guanto sinistro che non smette di indicare la porta. Nico ci lavora da lunedì, e ha già perso la propria ombra.'
	),
	serie(
		'Il campanile storto',
		'Italiano',
		'Storico, Mistero',
		'Medioevo, Giallo',
		'Torre Obliqua',
		'Frate Ulivo, Berta, Mastro Pendolo',
		'Anno 1348: a Borgopendio il campanile si inclina di un dito ogni volta che qualcuno mente. Frate Ulivo ha dodici sospettati, un filo a piombo e molta fretta.'
	),
	serie(
		'Gli invisibili di via Cobalto',
		'Comics',
		'Drammatico, Azione',
		'Supereroi, Periferia',
		'Casa Lanterna',
		'Samira, Tondo, La Voce',
		'Nessuno li guarda, e un giorno scoprono che è un superpotere. Quattro ragazzi di periferia imparano a sparire per rubare agli sciacalli, e poi la cosa difficile: farsi vedere.'
	),
	serie(
		"Undici minuti prima dell'alba",
		'Manga',
		'Thriller, Fantascienza',
		'Viaggi nel tempo, Seinen',
		'Kawabune',
		"Kaede, Professor Ito, L'Uomo in Grigio",
		'Ogni giorno Kaede ricorda soltanto gli undici minuti che precedono il sorgere del sole. In quei minuti ha già risolto un omicidio tre volte, e per tre volte il colpevole era diverso.'
	),
	serie(
		'La fabbrica delle nuvole usate',
		'Girandola',
		'Bambini, Fantasy',
		'Natura, Amicizia',
		'Girandola Editore',
		'Cirro, Nembo, Ingegner Afa',
		"Dove finiscono le nuvole vecchie? In una fabbrica in cima al monte Sbuffo, dove Cirro le rammenda e Nembo, che è allergico all'acqua, prova a farle ridere."
	),
	serie(
		"Zero chilometri all'ora",
		'Manga',
		'Sportivo, Drammatico',
		'Corse, Josei',
		'Hoshimori',
		'Aoi, Meccanico Gen, Numero Nove',
		"Dopo l'incidente Aoi ha giurato di non guidare più, e ha aperto una scuola guida. Il suo primo allievo va pianissimo, frena benissimo ed è il figlio del pilota che l'ha buttata fuori pista."
	),
	serie(
		'Il sarto delle ombre',
		'Graphic Novel',
		'Horror, Storico',
		'Gotico, Fiaba nera',
		'Officina Tredicilune',
		"Ansel, Contessa Ombrina, Il Senz'Ombra",
		'A Praga un sarto accorcia le ombre dei nobili perché non inciampino nei loro peccati. Un cliente gli chiede di cucirne una nuova, e di usare come modello la sua.'
	),
	serie(
		'Manuale di sopravvivenza per cattivi secondari',
		'Manhwa',
		'Commedia, Fantasy',
		'Isekai, Corte',
		'Zenzero Fumetti',
		"Duca Eul, Ancella Rin, L'Eroe",
		"Eul sa di essere il cattivo del capitolo 12 e di morire nel 13, per una battuta infelice. Ha dodici capitoli per diventare simpatico, o almeno più interessante dell'eroe."
	),
	serie(
		'Le radici di Monte Giada',
		'Manhua',
		'Avventura, Fantasy',
		'Arti marziali, Mitologia',
		"Vento d'Ardesia",
		'Lan Yue, Vecchio Tè, Pietra',
		"Sul Monte Giada gli alberi tengono il conto dei duelli con un anello in più. Lan Yue, apprendista giardiniera, taglia per errore l'albero di un immortale e ne eredita i nemici."
	),
	serie(
		'Il banchetto dei nove imperatori',
		'Manhua',
		'Storico, Mistero',
		'Cucina, Corte',
		"Vento d'Ardesia",
		'Cuoco Shen, Imperatrice Fu, Il Nono',
		"Nove fantasmi d'imperatori siedono ogni notte alla stessa tavola e non toccano cibo. Il cuoco Shen ha una sola alba per indovinare il piatto che li farà alzare."
	),
	serie(
		'La banda del semaforo',
		'Italiano',
		'Umoristico, Poliziesco',
		'Colpi, Paese',
		'Torre Obliqua',
		'Il Verde, La Rossa, Giallo',
		'Tre ex vigili urbani pianificano il furto perfetto: niente inseguimenti, perché in città tutti i semafori obbediscono a loro. Non avevano previsto le rotonde.'
	),
	serie(
		'Sottovoce, Hanabi',
		'Manga',
		'Romantico, Musicale',
		'Scolastico, Shojo',
		'Sassofono Blu',
		'Hanabi, Ren, Professoressa Mori',
		"Hanabi canta solo quando esplodono i fuochi d'artificio, perché così nessuno la sente. Ren, che è sordo dalla nascita, è il primo a chiederle il bis."
	),
	serie(
		'Detective Sonnellino',
		'Comics',
		'Poliziesco, Umoristico',
		'Giallo, Sogni',
		'Tuonoblu',
		'Ugo Sonnellino, Dottoressa Veglia, Caffè',
		"Ugo risolve i casi dormendo: nei sogni i colpevoli confessano, i testimoni volano e i conti tornano. Da una settimana però ha l'insonnia, e qualcuno in città ci guadagna."
	),
	serie(
		"L'orto di Kessandra",
		'Comics',
		'Fantascienza, Avventura',
		'Spazio, Natura',
		'Casa Lanterna',
		'Kessandra, Tenente Rapa, Serra Uno',
		'Prima delle grandi rotte Kessandra era una contadina di confine con un solo pomodoro per pianeta. Questa è la storia di quel pomodoro, e della guerra che ha evitato.'
	),
	serie(
		'Kessandra: le rotte perdute',
		'Comics',
		'Fantascienza, Azione',
		'Spazio, Pirati',
		'Casa Lanterna',
		'Kessandra, Corsaro Nebulo, Bussola',
		"Le mappe delle stelle cambiano ogni volta che qualcuno le vende. Kessandra insegue l'ultima copia onesta, cucita nella fodera della giacca di un uomo che odia."
	),
	serie(
		'Kessandra: il silenzio di Orione',
		'Graphic Novel',
		'Fantascienza, Drammatico',
		'Spazio, Mistero spaziale',
		'Casa Lanterna',
		'Kessandra, Eco, Il Guardiano',
		'Una stazione con tremila abitanti smette di parlare nello stesso secondo. Kessandra arriva per i soccorsi e scopre che stanno tutti bene: stanno solo ascoltando.'
	),
	serie(
		'Il gatto del faro non risponde',
		'Manga',
		'Mistero, Vita quotidiana',
		'Animali, Mare',
		'Kawabune',
		'Guardiana Umi, Signor Baffo, Il Faro',
		"Il gatto del faro parla solo con i naufraghi, e Umi fa naufragio apposta ogni primo del mese. Stavolta lui tace, la lampada è spenta e al largo c'è una nave in più."
	),
	serie(
		'Condominio Vesuvio',
		'Italiano',
		'Commedia, Vita quotidiana',
		'Famiglia, Paese',
		'Ponte di Sale',
		'Amalia, Don Ciro, Interno 9',
		"Il vulcano brontola, l'ascensore pure, e la riunione di condominio dura da undici anni. Amalia, eletta amministratrice per errore, scopre che il palazzo ha un piano in più della piantina."
	),
	serie(
		'Amore, spedizione gratuita',
		'Webcomic',
		'Romantico, Commedia',
		'Colleghi, Città',
		'Mirovale',
		'Leo, Ines, Pacco 7',
		'Leo consegna pacchi, Ines li rimanda indietro: si vedono ogni giorno da un anno, per quattro secondi. Poi arriva un pacco senza mittente, indirizzato a tutti e due.'
	),
	serie(
		"L'ultima partita del Re di Coppe",
		'Graphic Novel',
		'Drammatico, Mistero',
		'Gioco, Sicilia',
		'Il Pesce Astronomo',
		'Nunzio, La Donna di Spade, Carmela',
		'Nella taverna di Nunzio si gioca a carte da tre generazioni e nessuno ha mai visto il Re di Coppe. Stasera entra dalla porta, bagnato di pioggia, e chiede chi bara.'
	),
	serie(
		'Scuola serale per eroi',
		'Manga',
		'Azione, Commedia',
		'Scolastico, Shonen',
		'Hoshimori',
		'Tadashi, Preside Kaminari, Sora',
		"Di giorno fa il ragioniere, la sera impara a volare nell'aula B, tra un'infermiera indistruttibile e un tassista telepatico. L'esame finale è fra tre settimane, la fine del mondo fra due."
	),
	serie(
		'Il cartografo dei sogni altrui',
		'Graphic Novel',
		'Fantasy, Avventura',
		'Sogni, Viaggi',
		'Il Pesce Astronomo',
		'Elio, Morfea, Il Bianco',
		'Elio disegna le mappe dei sogni dei suoi clienti, così che la mattina ritrovino la strada. In tutte le mappe, da un mese, compare la stessa casa con la luce accesa.'
	),
	serie(
		"Pirati d'acqua dolce",
		'Italiano',
		'Avventura, Umoristico',
		'Pirati, Fiume',
		'Lupo e Mirtillo',
		'Capitan Persico, Alborella, Il Dogana',
		"Il Po è in secca e la nave dei pirati più temuti della bassa è ferma in un campo di zucche. Capitan Persico non si arrende: se il mare non c'è, lo si assalta a piedi."
	),
	serie(
		'La guaritrice di androidi',
		'Manhwa',
		'Fantascienza, Romantico',
		'Cyberpunk, Medicina',
		'Zenzero Fumetti',
		'Yuna, Modello Zero, Primario Kang',
		"Gli androidi non si ammalano, dice il manuale. Yuna, veterinaria, ne cura uno ogni notte nel retro della clinica e tiene un elenco di sintomi che somiglia molto a una lettera d'amore."
	),
	serie(
		'Otto lune per Shiori',
		'Manga',
		'Fantasy, Romantico',
		'Mitologia, Shojo',
		'Sassofono Blu',
		'Shiori, Tsuki, La Nona Luna',
		'Nel cielo di Shiori ci sono otto lune, e ognuna le ha chiesto di sposarla. Lei vorrebbe solo finire il liceo, ma le maree del paese hanno cominciato a prendere posizione.'
	),
	serie(
		'Il museo dei rumori',
		'Graphic Novel',
		'Vita quotidiana, Musicale',
		'Ricordi, Città',
		'Caffè Notturno',
		'Irma, Silvano, Il Fischio',
		"Irma colleziona rumori in via di estinzione: il telefono a disco, la neve alla radio, la risata di suo marito. Quest'ultimo barattolo, stamattina, era aperto."
	),
	serie(
		'Sotto la neve, i draghi',
		'Comics',
		'Fantasy, Drammatico',
		'Draghi, Montagna',
		'Officina Tredicilune',
		'Runa, Vecchio Brace, Hal',
		"Ogni inverno il villaggio di Runa si scalda grazie a qualcosa che respira sotto la neve. Quest'anno il respiro rallenta, e qualcuno deve scendere a chiedere perché."
	),
	serie(
		'Corso di volo per pinguini',
		'Girandola',
		'Bambini, Commedia',
		'Animali, Amicizia',
		'Girandola Editore',
		'Ghiacciolo, Maestra Sula, Tuffo',
		'Iscrizioni aperte, ali proprie, si accettano pance. Ghiacciolo è stato bocciato tre volte, ma nessuno precipita con tanto stile.'
	),
	serie(
		'Il treno delle 5 e 12',
		'Italiano',
		'Thriller, Drammatico',
		'Pendolari, Noir',
		'Caffè Notturno',
		'Agata, Il Posto 47, Capotreno Neri',
		"Agata prende lo stesso treno da vent'anni, e da vent'anni il posto 47 resta vuoto. Stamattina c'è seduta lei, più giovane, con un biglietto di sola andata."
	),
	serie(
		'Giardinaggio per mostri gentili',
		'Webcomic',
		'Vita quotidiana, Fantasy',
		'Natura, Slice of life',
		'Mirovale',
		'Fosco, Margherita, La Siepe',
		'Fosco è alto tre metri, ha le zanne e coltiva violette che piangono se le sgridi. La nuova vicina non ha paura di lui: ha paura della siepe, e ha ragione.'
	),
	serie(
		'Tre desideri a rate',
		'Manga',
		'Umoristico, Fantasy',
		'Magia, Seinen',
		'Sassofono Blu',
		'Hiroto, Genio Maruyama, Signora Interessi',
		'Il genio concede tre desideri, comodamente dilazionati in trentasei mesi. Hiroto ha già saltato la seconda rata, e qualcuno sta venendo a pignorargli la felicità.'
	),
	serie(
		'Quando il lago gelò',
		'Graphic Novel',
		'Drammatico, Storico',
		'Famiglia, Montagna',
		'Ponte di Sale',
		'Adele, Vittorio, Il Barcaiolo',
		"Nell'inverno del 1929 il lago gelò da riva a riva, e per nove giorni due paesi nemici furono uno solo. Adele attraversò il ghiaccio per un litro di latte e tornò, dice lei, con tutto il resto."
	)
];

/** Further series of the Kessandra saga, so that its collection has enough of them. */
export const kessandraSeries: WrittenSerie[] = [
	serie(
		'Kessandra, anno zero',
		'Comics',
		'Fantascienza, Avventura',
		'Spazio, Steampunk',
		'Casa Lanterna',
		'Kessandra, Nonna Vela, Il Reclutatore',
		'Ha sedici anni, una nave senza freni e un nome che nessuno sa ancora pronunciare. Il primo viaggio di Kessandra doveva durare un pomeriggio: è il 4 marzo, e non è più tornata a cena.'
	),
	serie(
		'Kessandra e la luna in affitto',
		'Comics',
		'Fantascienza, Umoristico',
		'Spazio, Pirati',
		'Casa Lanterna',
		'Kessandra, Ragionier Cratere, Mozzo',
		'Per nascondere una nave serve una luna, e l’unica libera ha un padrone di casa. Kessandra firma per sei mesi più le spese; poi scopre chi abitava lì prima, e perché è scappato di notte.'
	),
	serie(
		'Kessandra: il processo delle comete',
		'Comics',
		'Fantascienza, Thriller',
		'Spazio, Noir',
		'Casa Lanterna',
		'Kessandra, Giudice Alfa, Testimone Sette',
		'Sette comete hanno cambiato rotta nella stessa notte, e tutte e sette fanno il suo nome. In un tribunale dove le bugie pesano, Kessandra ha un solo avvocato: il pirata che l’ha tradita.'
	),
	serie(
		'I ragazzi di Kessandra',
		'Comics',
		'Avventura, Commedia',
		'Spazio, Supereroi',
		'Casa Lanterna',
		'Pico, Ada Due, Bullone',
		'Trent’anni dopo le rotte perdute, cinque allievi rubano la nave del museo per un giro dell’isolato. La nave ricorda benissimo la strada, e non è quella di casa.'
	),
	serie(
		'Kessandra: ultima chiamata per Vega',
		'Comics',
		'Fantascienza, Romantico',
		'Spazio, Noir',
		'Casa Lanterna',
		'Kessandra, Orfeo Lume, La Voce',
		'Ogni anno, alla stessa ora, una voce chiama il volo per Vega: un volo cancellato da un secolo. Stavolta Kessandra ha un biglietto, e il posto accanto è già occupato.'
	)
];
