/**
 * `npm run bench`: builds the app, and runs the `measure` function of each file in this folder, or of
 * those named as arguments.
 * The figures depend on the machine, so no test checks them.
 */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright';
import { findBrowser } from '../scripts/browser.js';
import { skipIntroduction } from '../tests/skip-introduction.ts';
import { serveSite } from '../scripts/serve-site.ts';

export interface Bench {
	/** Opens the built app with a fresh service state; `slower` divides the processor's speed. */
	openPage: (options?: { slower?: number }) => Promise<Page>;
	print: (name: string, value: string | number) => void;
	appUrl: string;
	serviceUrl: string;
	/** Folder of the built app. */
	site: string;
}

/** Time limit for a measurement, which otherwise might wait forever for a missing element. */
const LIMIT_MS = 240_000;

async function listen(server: Server): Promise<number> {
	await once(server.listen(0), 'listening');
	return (server.address() as AddressInfo).port;
}

const probe = createServer();
const servicePort = await listen(probe);
probe.close();
const serviceUrl = `http://localhost:${servicePort}`;

const env = { ...process.env, PUBLIC_SERVICE_PORT: String(servicePort), PORT: String(servicePort) };
const { status, stderr } = spawnSync('vite', ['build'], { env, encoding: 'utf8' });
if (status !== 0) throw new Error(`The app does not build.\n${stderr}`);
// Copies the build, since another build may replace it during the measurements.
const site = mkdtempSync(join(tmpdir(), 'bench-'));
cpSync('build', site, { recursive: true });

const service = spawn(process.execPath, ['service/main.ts'], { env, stdio: 'ignore' });
process.on('exit', () => {
	service.kill();
	rmSync(site, { recursive: true, force: true });
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(1));

async function serviceReady(): Promise<number> {
	const begin = performance.now();
	const responds = () =>
		fetch(`${serviceUrl}/panicMode/maintenance.json`).then(
			({ ok }) => ok,
			() => false
		);
	while (!(await responds())) {
		if (service.exitCode !== null) throw new Error('The stand-in service does not start.');
		await new Promise((resolve) => setTimeout(resolve, 20));
	}
	return performance.now() - begin;
}

const serviceStart = await serviceReady();
const appPort = await listen(serveSite(site));
const browser = await chromium.launch({ executablePath: findBrowser() });

let visits = 0;
const bench: Bench = {
	appUrl: `http://localhost:${appPort}`,
	serviceUrl,
	site,
	print: (name, value) => console.log(`  ${name.padEnd(58)} ${value}`),
	async openPage({ slower = 1 } = {}) {
		const context = await browser.newContext({
			baseURL: `http://bench${++visits}.localhost:${appPort}`,
			viewport: { width: 390, height: 844 },
			hasTouch: true,
			locale: 'it-IT'
		});
		await context.addInitScript(skipIntroduction);
		const page = await context.newPage();
		const session = await context.newCDPSession(page);
		await session.send('Emulation.setCPUThrottlingRate', { rate: slower });
		return page;
	}
};

bench.print('stand-in service: start to first response', `${serviceStart.toFixed(0)} ms`);
const wanted = process.argv.slice(2);
let failed = false;
for (const file of readdirSync(import.meta.dirname).sort()) {
	const name = file.replace(/\.ts$/, '');
	if (name === 'run' || (wanted.length > 0 && !wanted.includes(name))) continue;
	const { measure } = (await import(`./${file}`)) as {
		measure?: (bench: Bench) => Promise<void>;
	};
	if (!measure) continue;
	console.log(`\n${name}`);
	const limit = new Promise<never>((_, reject) => {
		setTimeout(() => reject(new Error('It takes too long.')), LIMIT_MS).unref();
	});
	await Promise.race([measure(bench), limit]).catch((error: unknown) => {
		failed = true;
		console.error(error);
	});
	for (const context of browser.contexts()) await context.close();
}
await browser.close();
process.exit(failed ? 1 : 0);
