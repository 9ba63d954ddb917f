import type { User } from '../accounts/model.ts';
import { simulpubVolume, type Serie } from '../catalogue/model.ts';
import { daysFromNow, now } from '../clock.ts';
import type { Dice } from '../seed/dice.ts';
import type { State } from '../state.ts';

const day = 24 * 60 * 60 * 1000;

const women = new Set([
	'balena_azzurra',
	'zia_graphicnovel',
	'marta_vignette',
	'ondina',
	'sara_senpai',
	'fragola_noir',
	'petra_pixel',
	'bibi_bibliotecaria',
	'stella_variant'
]);
const silent = new Set([
	'nuovo',
	'abbonato',
	'redazione_vorlan',
	'troll_sospeso',
	'silenzio_in_sala'
]);

const herWords =
	/\b(brava|coinvolta|entrata|uscita|tornata|ritrovata|messa a|da bambina|sciocca|lettrice|unica|orfana|ferma al|iscritta|rimasta|sono la prof|sua mamma|mio marito)\b/i;
const hisWords =
	/\b(riuscito|fiero|buttato|appisolato|arrivato|ritrovato|contento|convinto|entrato|rimasto|seduto|barbaro|lucido|ostinazione|fermo al|stato bene|preso|abbandonato|sicuro|dimenticato|tornato|pronto a|da solo|finanziere|mia moglie)\b/i;

const contractions = {
	'Il ': 'l ',
	'Lo ': 'llo ',
	'La ': 'lla ',
	"L'": "ll'",
	'I ': 'i ',
	'Gli ': 'gli ',
	'Le ': 'lle '
};

/** Contracts a preposition with the article of a name: "di" and "Il banchetto" become "del Banchetto". */
function contract(preposition: string, name: string): string {
	const found = Object.entries(contractions).find(([article]) => name.startsWith(article));
	if (!found) return `${preposition} ${name}`;
	const [article, ending] = found;
	const stem = preposition.replace('di', 'de').replace('in', 'ne');
	const noun = name.slice(article.length);
	return `${stem}${ending}${noun.charAt(0).toUpperCase()}${noun.slice(1)}`;
}

/** Chooses authors and series for the demo reviews and posts. */
export class Casting {
	readonly series: Serie[];
	readonly writers: User[];
	#dice: Dice;
	#characters: Map<string, string[]>;

	constructor(state: State, dice: Dice) {
		this.#dice = dice;
		this.#characters = new Map();
		for (const { name, series } of state.characters) {
			for (const { pathName } of series) {
				this.#characters.set(pathName, [...(this.#characters.get(pathName) ?? []), name]);
			}
		}
		this.series = state.series.filter(
			({ pathName, show }) => show && (this.#characters.get(pathName)?.length ?? 0) > 1
		);
		this.writers = state.users.filter(({ username }) => !silent.has(username));
	}

	/** Picks a random item, preferring the start of the list. */
	favour<T>(list: readonly T[]): T {
		return list[Math.floor(this.#dice.next() ** 1.7 * list.length)]!;
	}

	/** Picks an author whose gender fits the grammar of the Italian text. */
	writerOf(text: string, except = new Set<string>()): User {
		const fitting = this.writers.filter(({ _id, username }) => {
			if (except.has(_id)) return false;
			return women.has(username) ? !hisWords.test(text) : !herWords.test(text);
		});
		return this.#dice.pick(fitting.length ? fitting : this.writers);
	}

	/** Replaces the placeholders in a text with the names of a series and its characters. */
	fill(text: string, serie: Serie, other = this.otherThan(serie)): string {
		const [first = '', second = ''] = this.#characters.get(serie.pathName) ?? [];
		const names: Record<string, string> = {
			s: serie.title.it,
			c: first,
			a: second,
			v: String(Math.max(2, Math.ceil(readable(serie).length / 2))),
			o: other.title.it
		};
		return text.replace(
			/(?:\b(di|a|da|in|su) )?\{([scavo])\}/gi,
			(_, preposition: string | undefined, key: string) =>
				preposition ? contract(preposition, names[key]!) : names[key]!
		);
	}

	otherThan(serie: Serie): Serie {
		return this.favour(this.series.filter((one) => one !== serie));
	}

	/** Random date between `date` and now; recent dates are more frequent. */
	momentSince(date: string, longest = 400): string {
		const age = Math.min(longest, Math.max(1, (now().getTime() - Date.parse(date)) / day));
		return daysFromNow(-0.1 - this.#dice.next() ** 2 * (age - 0.1));
	}
}

/** Volumes that have been released. */
export function readable({ volumes }: Serie) {
	return volumes.filter(
		({ number, releaseDate }) =>
			number !== simulpubVolume && Date.parse(releaseDate ?? '') < now().getTime()
	);
}

/** Converts plain text to the HTML that the app's text editor creates. */
export function toHtml(text: string, spoiler = false): string {
	const paragraphs = text
		.replace(/[&<]/g, (letter) => (letter === '&' ? '&amp;' : '&lt;'))
		.replace(/@([\w.]*\w)/g, '<a href="https://vorlan.example/profile/@$1">@$1</a>')
		.split('\n')
		.map((line) => `<p>${line}</p>`)
		.join('');
	return spoiler ? `<div class="ql-spoiler">${paragraphs}</div>` : paragraphs;
}
