import { existsSync } from 'node:fs';
import adapter from '@sveltejs/adapter-static';
import { sveltekit } from '@sveltejs/kit/vite';
import tailwindcss from '@tailwindcss/vite';
import { playwright } from '@vitest/browser-playwright';
import { loadEnv } from 'vite';
import { defineConfig } from 'vitest/config';
import { findBrowser } from './scripts/browser.js';

/**
 * A phone reads a few large files sooner than a hundred small ones. Each of these holds what it names
 * and all that this needs: first the frame with its texts, then the home page, then the common parts.
 */
const largeFiles = [
	// Must run before the others: what they hold reads the app's version as soon as it is there, and
	// without one each page that fails to load would load the app anew, for ever.
	{ name: 'start', test: /client\/payload\.js$|vite\/preload-helper/, priority: 1 },
	{
		name: 'frame',
		test: /src\/lib\/(shell\/(RootLayout\.svelte|start\/start-up\.ts)|core\/i18n\/it\/\w+\.json)$/
	},
	{ name: 'home', test: /src\/routes\/home\/\+page\.(svelte|ts)$/ },
	// What a dozen pages and popups need: the first of them would load a file for each of its parts.
	{ name: 'shared', test: /src\/lib\/(kit|comics\/filters)\//, minShareCount: 12 },
	// The reader needs only these of them.
	{
		name: 'controls',
		test: /kit\/(buttons\/Link|fields\/Tooltip|choices\/ToggleSwitch|feedback\/ProgressRing)\.svelte$/,
		priority: 1
	}
];

// Tests and measurements have a stand-in of their own: they must never write to a real service.
const envDir = process.env.VITEST || process.env.PUBLIC_SERVICE_PORT ? false : undefined;

/** Warns at the end of a build, because a build prints a thousand lines. */
const ignoredEnvWarning = {
	name: 'ignored-env-warning',
	buildApp: {
		order: 'post' as const,
		async handler() {
			if (envDir === undefined || !existsSync('.env')) return;
			console.warn(
				'.env was ignored, because PUBLIC_SERVICE_PORT is set: the app uses the stand-in service.'
			);
		}
	}
};

/** Pages may load and send only what the configuration names: what else they ask for comes from a stranger. */
const env = { ...(envDir ?? loadEnv('production', process.cwd(), 'PUBLIC_')), ...process.env };
function originOf(name: string, fallback = '') {
	const url = env[name] ?? fallback;
	if (/^https?:\/\/./.test(url)) return new URL(url).origin as 'https://host.example';
	throw new Error(`${name} must be a URL such as "https://host.example", not "${url}".`);
}
const host = originOf('PUBLIC_SERVICE_HOST', `http://*:${env.PUBLIC_SERVICE_PORT ?? 4400}`);
const SERVICE = new Set(
	['API', 'SOCIAL', 'PANIC_MODE', 'CDN', 'STORAGE'].map((name) =>
		originOf(`PUBLIC_${name}_URL`, host)
	)
);
if (!/^[\w.-]+$/.test(env.PUBLIC_WEB_HOST ?? 'vorlan.example')) {
	throw new Error('PUBLIC_WEB_HOST must be a host name such as "www.example", without "https://".');
}
const REPORTS = ['PUBLIC_CRASH_REPORT_URL', 'PUBLIC_SESSION_RECORDING_URL']
	.filter((name) => env[name])
	.map((name) => originOf(name));

/** Loaded only by a form that must know whether somebody sits there. */
const BOT_CHECK = [
	'https://www.google.com/recaptcha/',
	'https://www.gstatic.com/recaptcha/'
] as const;

export default defineConfig({
	plugins: [
		ignoredEnvWarning,
		tailwindcss(),
		sveltekit({
			compilerOptions: {
				runes: ({ filename }) => (filename.includes('node_modules') ? undefined : true)
			},
			adapter: adapter({ fallback: 'index.html' }),
			// The generated files contain the service's URL: tests must not overwrite those of a running app.
			outDir: process.env.VITEST ? '.svelte-kit/vitest' : '.svelte-kit',
			csp: {
				mode: 'hash',
				directives: {
					// Scripts and frames are the app's own: an outside one needs its host here.
					'default-src': ['self'],
					'script-src': ['self', ...BOT_CHECK],
					'frame-src': [
						'self',
						'https://www.youtube.com',
						'https://www.youtube-nocookie.com',
						...BOT_CHECK
					],
					'style-src': ['self', 'unsafe-inline'],
					'font-src': ['self', 'data:'],
					// Some pages are drawn from memory.
					'img-src': ['self', 'data:', 'blob:', ...SERVICE],
					'media-src': ['self', 'data:', 'blob:', ...SERVICE],
					'connect-src': ['self', 'data:', 'blob:', ...SERVICE, ...REPORTS, ...BOT_CHECK],
					'form-action': ['self'],
					'object-src': ['none'],
					'base-uri': ['none']
				}
			}
		})
	],
	envPrefix: 'PUBLIC_',
	envDir,
	// The oldest that know the style rules which Tailwind writes.
	build: { target: ['chrome111', 'safari16.4'] },
	environments: {
		client: { build: { rolldownOptions: { output: { codeSplitting: { groups: largeFiles } } } } }
	},
	server: {
		port: 5173,
		host: true,
		// The phone projects contain copies of the built app.
		watch: { ignored: [`${import.meta.dirname}/{build,android,ios}/**`] }
	},
	preview: { port: 4173, host: true },
	test: {
		// Long enough for a busy machine.
		testTimeout: 30_000,
		hookTimeout: 30_000,
		projects: [
			{
				extends: true,
				test: {
					name: 'unit',
					environment: 'node',
					include: ['{src,service,scripts}/**/*.test.ts'],
					exclude: ['src/**/*.svelte.test.ts']
				}
			},
			{
				extends: true,
				test: {
					name: 'screen',
					include: ['src/**/*.svelte.test.ts'],
					expect: { poll: { timeout: 10_000 } },
					retry: 1,
					browser: {
						enabled: true,
						headless: true,
						screenshotFailures: false,
						provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
						instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }]
					}
				}
			}
		]
	}
});
