const SEND_MS = 10_000;

/** Signs of the icon font are no letters. */
const mask = (text: string) => text.replace(/[^\s\p{Co}]/gu, '*');

/** What stands beside an element's text, for the eye or for a screen reader. */
const WORDS = /^(alt|title|placeholder|label|value|content|aria-.+|data-.*value)$/;
const ADDRESS = /\b(?:https?:(?!\/\/www\.w3\.org)|capacitor:|blob:|mailto:|tel:)[^\s"')]+/g;
const FILE = /^[^?#@]+\.(css|woff2|webp|svg|png|gif)$/;

/** Of the app's own addresses its files stay whole, and of its pages what kind they are. */
function maskAddress(address: string): string {
	if (!address.startsWith(`${location.origin}/`)) return '';
	const path = address.slice(location.origin.length);
	return FILE.test(path) ? address : path.replace(/^(\/[^/?#]*).*/, '$1');
}

function maskValue(name: string, value: unknown): unknown {
	if (typeof value !== 'string') return value;
	return WORDS.test(name) ? mask(value) : value.replace(ADDRESS, maskAddress);
}

/**
 * Sends how the app looks and where it is touched, so that its makers see how it is used; but no
 * word, picture or address that could tell of somebody.
 */
export async function recordSession({ url, key }: { url: string; key: string }): Promise<void> {
	const { record } = await import('rrweb');
	const session = crypto.getRandomValues(new Uint32Array(4)).join('-');
	let events: unknown[] = [];
	let hasGap = false;

	record({
		emit: (event) => events.push(event),
		maskAllInputs: true,
		maskInputFn: mask,
		maskTextSelector: '*',
		maskTextFn: mask,
		// Covers tell what somebody reads.
		blockSelector: 'img:not([src^="/"]), video, iframe'
	});

	async function send() {
		if (hasGap || !navigator.onLine) events = [];
		if (!navigator.onLine) {
			hasGap = true;
			return;
		}
		// What follows a gap can't be drawn without the whole page.
		if (hasGap) record.takeFullSnapshot();
		if (events.length === 0) return;
		const body = JSON.stringify({ key, session, events }, maskValue);
		events = [];
		const headers = { 'Content-Type': 'application/json' };
		const answer = await fetch(url, { method: 'POST', headers, body }).catch(() => undefined);
		hasGap = !answer?.ok;
	}
	setInterval(send, SEND_MS);
	// A phone may end the app at any time from then on.
	addEventListener('visibilitychange', send);
}
