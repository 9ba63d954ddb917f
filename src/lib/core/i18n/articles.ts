/** Numbers and dates whose Italian name begins with a vowel: 8, 11, 80, 08/03/2026 */
const VOWEL = /^(0?8|11\b)/;

/** Adds "il", "al", "dal" or "del" to a number or date: "dal 7 marzo", but "dall’8 marzo" */
export function withArticle(article: string, number: string): string {
	if (!VOWEL.test(number)) return `${article} ${number}`;
	if (/^il$/i.test(article)) return `${article === 'il' ? 'l' : 'L'}’${number}`;
	return `${article}l’${number}`;
}
