import { availableParallelism } from 'node:os';
import { defineConfig } from 'playwright/test';
import { findBrowser } from './scripts/browser.js';

import { APP_PORT, SERVICE_PORT } from './tests/ports.ts';

export default defineConfig({
	testDir: 'tests',
	outputDir: 'test-results/end-to-end',
	fullyParallel: true,
	workers: Math.max(4, availableParallelism() - 2),
	// Long enough for a busy machine.
	timeout: 120_000,
	// Each attempt uses a new instance of the stand-in service.
	retries: 2,
	expect: { timeout: 20_000 },
	use: {
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		locale: 'it-IT',
		timezoneId: 'Europe/Rome',
		trace: 'on-first-retry',
		launchOptions: { executablePath: findBrowser() }
	},
	webServer: [
		{
			command: 'node service/main.ts',
			env: { PORT: String(SERVICE_PORT) },
			url: `http://localhost:${SERVICE_PORT}/panicMode/maintenance.json`,
			reuseExistingServer: true
		},
		{
			command: 'node tests/serve-app.ts',
			url: `http://localhost:${APP_PORT}`,
			reuseExistingServer: true
		}
	]
});
