const SEND_MS = 10_000;

/** Masks every letter. Private-use characters stay: they are the icon font's icons. */
const mask = (text: string) => text.replace(/[^\s\p{Co}]/gu, '*');

/** Names of attributes that contain readable text. */
const TEXT_ATTRIBUTES = /^(alt|title|placeholder|label|value|content|aria-.+|data-.*value)$/;
const URLS = /\b(?:https?:(?!\/\/www\.w3\.org)|capacitor:|blob:|mailto:|tel:)[^\s"')]+/g;
const ASSET_PATH = /^[^?#@]+\.(css|woff2|webp|svg|png|gif)$/;

/**
 * Reduces page URLs to their first segment ("/profile/@ada" → "/profile"). Asset URLs stay as they are,
 * foreign URLs are removed.
 */
function maskUrl(url: string): string {
	if (!url.startsWith(`${location.origin}/`)) return '';
	const path = url.slice(location.origin.length);
	return ASSET_PATH.test(path) ? url : path.replace(/^(\/[^/?#]*).*/, '$1');
}

function maskValue(name: string, value: unknown): unknown {
	if (typeof value !== 'string') return value;
	return TEXT_ATTRIBUTES.test(name) ? mask(value) : value.replace(URLS, maskUrl);
}

/**
 * Records the screen and the user's taps for usability analysis. All text, images and URLs that could
 * identify somebody are masked.
 */
export async function recordSession({ url, key }: { url: string; key: string }): Promise<void> {
	const { record } = await import('rrweb');
	const session = crypto.getRandomValues(new Uint32Array(4)).join('-');
	let events: unknown[] = [];
	let hasLostEvents = false;

	record({
		emit: (event) => events.push(event),
		maskAllInputs: true,
		maskInputFn: mask,
		maskTextSelector: '*',
		maskTextFn: mask,
		// Covers would reveal what the user reads.
		blockSelector: 'img:not([src^="/"]), video, iframe'
	});

	async function send() {
		if (hasLostEvents || !navigator.onLine) events = [];
		if (!navigator.onLine) {
			hasLostEvents = true;
			return;
		}
		// After lost events, a recording can only continue from a full snapshot.
		if (hasLostEvents) record.takeFullSnapshot();
		if (events.length === 0) return;
		const body = JSON.stringify({ key, session, events }, maskValue);
		events = [];
		const headers = { 'Content-Type': 'application/json' };
		const response = await fetch(url, { method: 'POST', headers, body }).catch(() => undefined);
		hasLostEvents = !response?.ok;
	}
	setInterval(send, SEND_MS);
	// Phones may kill an app at any time after hiding it.
	addEventListener('visibilitychange', send);
}
