/**
 * `npm test`: runs all checks, then the unit, component and end-to-end tests.
 * The last line counts passed and failed tests.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { hasWebKit } from './browser.js';
import { installBrowsers, installPackages } from './setup.js';

const RESULTS = 'test-results';

// Separate ports, so that the tests run beside `npm start`.
process.env.PUBLIC_SERVICE_PORT ??= '4455';
process.env.APP_PORT ??= '4155';

installPackages();
installBrowsers();
rmSync(RESULTS, { recursive: true, force: true });
mkdirSync(RESULTS);

/** @type {string[]} */
const failedRuns = [];

/**
 * Runs a command; if `quiet`, its output is only printed when it fails.
 * @param {string} name
 * @param {string} command
 * @returns {Promise<boolean>}
 */
function run(name, command, { quiet = false } = {}) {
	return new Promise((resolve) => {
		const started = Date.now();
		const child = spawn(command, { shell: true, stdio: quiet ? 'pipe' : 'inherit' });
		let output = '';
		child.stdout?.on('data', (data) => (output += data));
		child.stderr?.on('data', (data) => (output += data));
		child.on('exit', (code) => {
			const seconds = ((Date.now() - started) / 1000).toFixed(1);
			console.log(`${code === 0 ? '✓' : '✗'} ${name} (${seconds} s)`);
			if (quiet && code !== 0) console.log(output);
			if (code !== 0) failedRuns.push(name);
			resolve(code === 0);
		});
	});
}

await run('project set-up', 'svelte-kit sync', { quiet: true });
const checks = await Promise.all([
	run('format', 'prettier --check --log-level warn .', { quiet: true }),
	run('lint', 'eslint --max-warnings 0 .', { quiet: true }),
	run('types', 'svelte-check --fail-on-warnings', { quiet: true }),
	run('imports', 'node scripts/cycles.ts', { quiet: true }),
	run('texts', 'node scripts/texts.ts', { quiet: true }),
	run('icons', 'node scripts/icons.ts --check', { quiet: true }),
	run('build', 'vite build', { quiet: true })
]);

const vitest = `vitest run --reporter=dot --reporter=json --outputFile.json=${RESULTS}/vitest.json`;
await run('unit and component tests', vitest);

/** @param {string} name @param {string} selection */
function runEndToEndTests(name, selection) {
	process.env.PLAYWRIGHT_JSON_OUTPUT_FILE = `${RESULTS}/${name}.json`;
	const options = `--reporter=line,json --output=${RESULTS}/${name}`;
	return run(`end-to-end tests: ${name}`, `playwright test ${selection} ${options}`);
}
// The accessibility tests check the production build, as users get it.
const production = '"accessibility.test|@production"';
await runEndToEndTests('accessibility', `--grep ${production}`);
// The other tests run against a development build, in which Svelte warnings make them fail.
process.env.NODE_ENV = 'development';
await run('development build', 'vite build --mode development', { quiet: true });
await runEndToEndTests('journeys', `--grep-invert ${production}`);

/** @param {string} name */
const read = (name) =>
	existsSync(`${RESULTS}/${name}`) ? JSON.parse(readFileSync(`${RESULTS}/${name}`, 'utf8')) : {};
const { numPassedTests = 0, numFailedTests = 0, testResults = [] } = read('vitest.json');
const reports = ['accessibility.json', 'journeys.json'].map(read);
/** @param {string} outcome */
const countTests = (outcome) =>
	reports.reduce((sum, { stats }) => sum + (stats?.[outcome] ?? 0), 0);
/**
 * Returns the end-to-end tests that passed only after a retry.
 * @typedef {{ file: string, title: string, tests: { status: string }[] }} Spec
 * @param {{ suites?: any[], specs?: Spec[] }} suite
 * @returns {string[]}
 */
const flakyTests = ({ suites = [], specs = [] }) => [
	...suites.flatMap(flakyTests),
	...specs
		.filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
		.map(({ file, title }) => `${file}: ${title}`)
];
const flaky = reports.flatMap(flakyTests);
const failed = numFailedTests + countTests('unexpected');

// Failures are printed again at the end, where a long log is read first.
for (const { name, message, assertionResults } of testResults) {
	if (message) console.log(`\n✗ ${name}\n${message}`);
	for (const { status, fullName, failureMessages } of assertionResults) {
		if (status === 'failed') console.log(`\n✗ ${name}: ${fullName}\n${failureMessages.join('\n')}`);
		else if (failureMessages.length > 0) flaky.push(`${name}: ${fullName}`);
	}
}
if (flaky.length > 0) console.log(`\nPassed only after a retry:\n${flaky.join('\n')}`);
if (!hasWebKit()) {
	console.log(
		'\nLeft out: tests/webkit.test.ts, because WebKitGTK is missing and can only be installed on Debian as root'
	);
}
const passed =
	numPassedTests + countTests('expected') + countTests('flaky') + checks.filter(Boolean).length;
console.log(`\n${passed} passed, ${Math.max(failed, failedRuns.length)} failed`);
if (failedRuns.length > 0) console.log(`Failed: ${failedRuns.join(', ')}`);
process.exit(failedRuns.length === 0 ? 0 : 1);
