/*
 * Merges the scene collections into one table and gives the rest of the program three ways into
 * it: the list of names, a search by words and a function that draws by name. The search tests a
 * text against a list of patterns and returns the names of fitting scenes, and drawScene then
 * turns one such name into markup. The type SceneName is derived from the table, so a misspelt
 * name in the lists below fails to compile.
 */
import type { Stage } from './backdrop.ts';
import { beasts } from './scenes-beasts.ts';
import { city } from './scenes-city.ts';
import { land } from './scenes-land.ts';
import { people } from './scenes-people.ts';
import { story } from './scenes-story.ts';
import { wonder } from './scenes-wonder.ts';

/**
 * If two collections have a method with the same name, the later one in this list replaces the
 * earlier without an error.
 */
const scenes = { ...people, ...land, ...city, ...wonder, ...beasts, ...story };
export type SceneName = keyof typeof scenes;
/**
 * The cast is needed because Object.keys is typed as string[]. The order follows the spreads
 * above.
 */
export const sceneNames = Object.keys(scenes) as SceneName[];
/** Scenes with faces, which covers use if their title matches no other scene. */
export const portraits: SceneName[] = ['halo', 'flash', 'petals', 'card', 'halo', 'rivals'];

/** Words in titles, genres and rewards, with the scenes that fit them. */
const calls: [RegExp, SceneName[]][] = [
	[/^manga$/i, ['petals']],
	[/^comics$/i, ['rooftop']],
	[/^italiano$/i, ['town']],
	[/^webcomic$/i, ['room']],
	[/^graphic novel$/i, ['lamplight']],
	[/^manhwa$/i, ['duel']],
	[/^manhua$/i, ['dragon']],
	[/^girandola$/i, ['ghost']],
	[/\bbambin/i, ['balloons']],
	[/\b(lup[oi]|volp[ei]|kitsune|gatt[oiae]|guf[oi]|besti|animal|tigr|corv)/i, ['beast']],
	[/\b(tren[oi]|stazion|fermat|binari|ferrovia|viaggi)/i, ['train']],
	[/\b(faro|porto|scoglier|traghett)/i, ['beacon', 'wave']],
	[/\b(onda|onde|mare|marea|oltremare|nav[ei]|pirat|rotte)/i, ['wave', 'beacon']],
	[/\b(abiss|fondal|fondo al mare|balen|sommers|nuoto|lago|oceano)/i, ['deep']],
	[
		/\b(stell[ae]|spazi|pianet|orbit|cosm|comet|astr|lun[ae]|satellit|selene|orione|fantascienza)/i,
		['planet', 'rocket']
	],
	[/\b(bosco|boschi|foresta|radic|selv|alber|giardin|orto)/i, ['forest', 'hill']],
	[/\b(mont|vett|cima|alba|valle|valdombra|neve|avventura)/i, ['mountains']],
	[/\b(desert|sabbi|dun[ae]|sole|sale|cenere|western|storic|crater)/i, ['desert']],
	[
		/\b(citt[aà]|tett[oi]|ultimo piano|metropol|supereroi|invisibil)/i,
		['rooftop', 'alley', 'room']
	],
	[/\b(strada|vicol|mercat|quartier|tango)/i, ['alley']],
	[
		/\b(notte|detective|ispettor|guardian|giallo|thriller|crime|poliziesc|noir|ombr[ae])/i,
		['lamplight', 'lamplight', 'rooftop', 'alley', 'room']
	],
	[
		/\b(cas[ae]|stanz|finestr|condomin|coinquilin|quotidian|slice|scuola|scolastic|bibliotec|coperte|divano)/i,
		['room']
	],
	[/\b(mostr|titan|gigant|kaiju|horror|demon|incub|orrore)/i, ['colossus', 'ghost']],
	[/\b(fantasm|spettr|spirit|becchin|tengu|sovrannatur|soprannatur)/i, ['ghost']],
	[
		/\b(robot|latta|acciaio|macchin|mecha|ferro|motor|androidi|batteria|ingranagg|cyber)/i,
		['robot']
	],
	[/\b(drag|fantasy|leggend|fiamm)/i, ['dragon']],
	[/\b(lam[ae]|spad|duell|samurai|guerr|battagli|marzial|azione|pugn|pugil)/i, ['duel', 'leap']],
	[/\b(cucina|ramen|sapor|ricett|zupp|gastronom|minestr|banchett|cuoc|chef|fame)/i, ['food']],
	[/\b(port[ae]|soglia|mister|segret|psicolog|zero)/i, ['door']],
	[
		/\b(chiav|mascher|ombrell|orolog|minut|campan|letter[ae]|diario|quadern|torta|violin|regin|corona|baci)/i,
		['relic']
	],
	[
		/\b(cronache|borgo|castel|rocca|campanile|sindaco|torre|trecolli|settecani)/i,
		['town', 'town', 'mountains', 'rooftop', 'hill']
	],
	[/\b(vent[oi]|aquilon|palloncin|volo|nuvol|mongolfier|ciel[oi])/i, ['balloons', 'islands']],
	[/\b(circo|teatro|valzer|musi|canzon|radio|campion|spettacol)/i, ['spotlight']],
	[/\b(calci|fuorigioco|partita|squadra|palla|torneo|sport|coppa)/i, ['ball', 'leap']],
	[/\b(isol[ae]|magi|magh|isekai|sogn)/i, ['islands']],
	[
		/\b(cuor|amor|bacio|fior|primavera|romantic|sentiment|innamorat|shojo|josei|yaoi|yuri)/i,
		['petals']
	],
	[/\b(commedia|comic[oi]|umoris|shonen)/i, ['flash', 'glances']],
	[/\b(seinen|dramma|drammatic)/i, ['halo', 'rivals']]
];

/**
 * Collects the names of all matching patterns in table order and keeps duplicates; no match gives
 * an empty array. For example, "La notte del drago" yields lamplight twice, then rooftop, alley,
 * room and dragon. Patterns with ^ and $ match only if the text is exactly that word, so a genre
 * has to be passed on its own. The patterns must stay without the g flag, since test would then
 * remember a position between calls.
 */
export const calledBy = (words: string): SceneName[] =>
	calls.flatMap(([pattern, names]) => (pattern.test(words) ? names : []));

/**
 * The scene receives the stage itself, not a copy, so whatever it adds to the sheet or draws from
 * the dice also affects later drawing with the same stage.
 */
export const drawScene = (name: SceneName, stage: Stage): string => scenes[name](stage);
