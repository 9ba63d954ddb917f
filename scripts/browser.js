import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Headless build of Chromium, which takes half the processor time of the full browser. */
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

/** @param {string} name */
const pathsOf = (name) =>
	(process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name));

/** Path of the browser for the tests: `CHROMIUM_PATH`, else the first installed Chromium or Chrome. */
export function findBrowser() {
	const candidates = [process.env.CHROMIUM_PATH ?? '', ...NAMES.flatMap(pathsOf), ...FIXED];
	return candidates.find((path) => path !== '' && existsSync(path));
}

/** Whether WebKitGTK, its WebDriver and a virtual display are installed. */
export const hasWebKit = () =>
	['WebKitWebDriver', 'xvfb-run', 'xauth'].every((name) => pathsOf(name).some(existsSync));
