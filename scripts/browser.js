import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Chromium without a window, which saves half of its work. */
export const LEAN_BROWSER = 'chromium-headless-shell';
const NAMES = [
	LEAN_BROWSER,
	'chromium',
	'chromium-browser',
	'google-chrome',
	'google-chrome-stable'
];
const FIXED = [
	'/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
	'/Applications/Chromium.app/Contents/MacOS/Chromium',
	'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe'
];

/** The browser that the tests drive: the one named by CHROMIUM_PATH, else the first found. */
export function findBrowser() {
	const folders = (process.env.PATH ?? '').split(delimiter);
	const candidates = [
		process.env.CHROMIUM_PATH ?? '',
		...folders.flatMap((folder) => NAMES.map((name) => join(folder, name))),
		...FIXED
	];
	return candidates.find((path) => path !== '' && existsSync(path));
}
