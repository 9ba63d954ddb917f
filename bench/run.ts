/**
 * `npm run bench`: builds the app, runs every file of this folder that exports a `measure`, or those
 * named on the command line, and prints their figures. They depend on the machine: no test reads them.
 */
import { spawn, spawnSync, type ChildProcess } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { chromium, type Browser, type Page } from 'playwright';
import { findBrowser } from '../scripts/browser.js';

export interface Bench {
	/** A page of the built app on a fresh state; `slower` divides the processor's speed. */
	openPage: (options?: { slower?: number }) => Promise<Page>;
	print: (name: string, value: string | number) => void;
	appUrl: string;
	serviceUrl: string;
}

const APP_PORT = 4174;
const SERVICE_PORT = 4400;

const started: ChildProcess[] = [];

async function serve(command: string, url: string): Promise<number> {
	const begin = performance.now();
	started.push(spawn(command, { shell: true, detached: true, stdio: 'ignore' }));
	while (
		!(await fetch(url).then(
			(response) => response.ok,
			() => false
		))
	) {
		if (performance.now() - begin > 30_000) throw new Error(`${url} does not answer.`);
		await new Promise((resolve) => setTimeout(resolve, 20));
	}
	return performance.now() - begin;
}

let browser: Browser | undefined;
try {
	if (spawnSync('vite build', { shell: true, stdio: 'ignore' }).status !== 0) {
		throw new Error('The app does not build.');
	}
	const serviceStart = await serve(
		`PORT=${SERVICE_PORT} node service/main.ts`,
		`http://localhost:${SERVICE_PORT}/panicMode/maintenance.json`
	);
	await serve(`vite preview --port ${APP_PORT}`, `http://localhost:${APP_PORT}/`);
	browser = await chromium.launch({ executablePath: findBrowser() });

	let visits = 0;
	const print: Bench['print'] = (name, value) => console.log(`  ${name.padEnd(58)} ${value}`);
	const bench: Bench = {
		appUrl: `http://localhost:${APP_PORT}`,
		serviceUrl: `http://localhost:${SERVICE_PORT}`,
		print,
		async openPage({ slower = 1 } = {}) {
			const context = await browser!.newContext({
				baseURL: `http://bench${++visits}.localhost:${APP_PORT}`,
				viewport: { width: 390, height: 844 },
				hasTouch: true,
				locale: 'it-IT'
			});
			const page = await context.newPage();
			const session = await context.newCDPSession(page);
			await session.send('Emulation.setCPUThrottlingRate', { rate: slower });
			return page;
		}
	};

	print('stand-in service: start to first answer', `${serviceStart.toFixed(0)} ms`);
	const wanted = process.argv.slice(2);
	for (const file of readdirSync(import.meta.dirname).sort()) {
		const name = file.replace(/\.ts$/, '');
		if (name === 'run' || (wanted.length > 0 && !wanted.includes(name))) continue;
		console.log(`\n${name}`);
		const { measure } = (await import(`./${file}`)) as { measure: (bench: Bench) => Promise<void> };
		await measure(bench);
	}
} finally {
	await browser?.close();
	for (const { pid, exitCode } of started) {
		// One that found its port taken has ended by itself.
		if (pid && exitCode === null) process.kill(-pid);
	}
}
