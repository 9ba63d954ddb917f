/**
 * Installs packages and the tests' browsers. Plain JavaScript, since it runs on the machine's own Node.js
 * before anything is installed.
 */
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { findBrowser, hasWebKit, LEAN_BROWSER } from './browser.js';

const ROOT = resolve(dirname(fileURLToPath(import.meta.url)), '..');
const MARK = resolve(ROOT, 'node_modules/.installed');

process.chdir(ROOT);
// Tools of the project, such as its Node.js, take precedence over the machine's.
process.env.PATH = [resolve(ROOT, 'node_modules/.bin'), process.env.PATH].join(delimiter);

/**
 * Ends the process with an error message.
 * @param {string} reason
 */
function giveUp(reason) {
	console.error(`\n${reason}`);
	process.exit(1);
}

/** @param {string} command @param {string[]} args */
function runNow(command, args) {
	const shell = process.platform === 'win32';
	return spawnSync(command, args, { stdio: 'inherit', shell }).status === 0;
}

export function installPackages() {
	// The build tools need a Node.js that can `require()` ES modules.
	if (!process.features.require_module) {
		giveUp(`Node.js 20.19, 22.12 or later is needed; this is ${process.version}.`);
	}
	const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
	if (existsSync(MARK) && readFileSync(MARK, 'utf8') === wanted) return;
	console.log('Installing the packages…');
	// `npm ci` would first delete node_modules, which a running app still uses.
	const command = existsSync('node_modules') ? 'install' : 'ci';
	if (!runNow('npm', [command, '--no-save', '--no-audit', '--no-fund', '--loglevel=error'])) {
		giveUp('The packages could not be installed: see the lines above.');
	}
	writeFileSync(MARK, wanted);
}

/**
 * Installs Debian packages and returns whether that worked. Needs apt-get and root rights.
 * @param {string[]} names
 */
function installOnDebian(...names) {
	if (!existsSync('/usr/bin/apt-get') || process.getuid?.() !== 0) return false;
	console.log(`Installing ${names.join(', ')}…`);
	process.env.DEBIAN_FRONTEND = 'noninteractive';
	return (
		runNow('apt-get', ['update', '-qq']) &&
		runNow('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...names])
	);
}

/** Installs Chromium and, where possible, WebKitGTK for the tests. */
export function installBrowsers() {
	const found = findBrowser();
	// Any Chromium is enough on a developer's machine; CI installs the faster headless build.
	if (!found || (process.env.CI && !found.endsWith(LEAN_BROWSER))) {
		if (!installOnDebian(LEAN_BROWSER) && !found) installOnDebian('chromium');
	}
	if (!findBrowser()) {
		giveUp(
			'The tests need Chromium or Chrome: install it, or name its program in CHROMIUM_PATH, and start them again.'
		);
	}
	if (!hasWebKit()) installOnDebian('webkit2gtk-driver', 'xvfb', 'xauth');
}

/**
 * Starts a child process that is stopped when this process ends.
 * @param {string} command
 * @param {string[]} args
 */
export function start(command, args) {
	const child = spawn(command, args, { stdio: 'inherit' });
	process.on('exit', () => child.kill());
	return child;
}

for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(130));
