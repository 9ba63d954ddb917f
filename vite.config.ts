import { readFileSync } from 'node:fs';
import adapter from '@sveltejs/adapter-static';
import { sveltekit } from '@sveltejs/kit/vite';
import tailwindcss from '@tailwindcss/vite';
import { playwright } from '@vitest/browser-playwright';
import { loadEnv, type Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { findBrowser } from './scripts/browser.js';

/**
 * Chunks of the client build, because phones load a few large files faster than a hundred small ones. Each
 * contains the matching modules and their dependencies.
 */
const largeFiles = [
	// Separate from the code that reads the app's version: SvelteKit sets it in `payload.js` and only then
	// loads that code. Without a version, a page that fails to load would reload the app endlessly.
	{ name: 'start', test: /client\/payload\.js$|vite\/preload-helper/, priority: 1 },
	{
		name: 'frame',
		test: /src\/lib\/(shell\/(RootLayout\.svelte|start\/start-up\.ts)|core\/i18n\/it\/\w+\.json)$/
	},
	{ name: 'home', test: /src\/routes\/home\/\+page\.(svelte|ts)$/ },
	// Components that at least 12 pages or popups use. Each would otherwise become a small file of its own.
	{ name: 'shared', test: /src\/lib\/(kit|comics\/filters)\//, minShareCount: 12 },
	// Components that would be in the `shared` chunk, of which the reader needs no others.
	{
		name: 'controls',
		test: /kit\/(buttons\/Link|fields\/Tooltip|choices\/ToggleSwitch|feedback\/ProgressRing)\.svelte$/,
		priority: 1
	}
];

// Tests and benchmarks ignore `.env`, because they must never write to the real service.
const envDir = process.env.VITEST || process.env.PUBLIC_SERVICE_PORT ? false : undefined;

/** Warns after the build, because its thousand lines would hide an earlier warning. */
const standInWarning = {
	name: 'stand-in-warning',
	buildApp: {
		order: 'post' as const,
		async handler() {
			if (env.PUBLIC_SERVICE_HOST || env.PUBLIC_API_URL) return;
			const reason =
				envDir === false ? 'PUBLIC_SERVICE_PORT is set' : 'PUBLIC_SERVICE_HOST is not set';
			console.warn(`The app uses the stand-in service, because ${reason}.`);
		}
	}
};

/** Packages whose licenses are added to the build, because Vite only lists those that contain JavaScript. */
const FONTS = [
	'@fontsource-variable/figtree',
	'@fontsource-variable/outfit',
	'@infolektuell/noto-color-emoji',
	'material-symbols'
];
const fontLicenses: Plugin = {
	name: 'font-licenses',
	generateBundle: {
		order: 'post',
		handler(_, { 'licenses.md': file }) {
			if (file?.type !== 'asset') return;
			for (const name of FONTS)
				file.source += `\n## ${name}\n\n${readFileSync(`node_modules/${name}/LICENSE`, 'utf8')}`;
		}
	}
};

// The `PUBLIC_` variables. The content security policy (`csp` below) allows requests to their hosts.
const env = { ...(envDir ?? loadEnv('production', process.cwd(), 'PUBLIC_')), ...process.env };
function originOf(name: string, fallback = '') {
	const url = env[name] ?? fallback;
	if (/^https?:\/\/./.test(url)) return new URL(url).origin as 'https://host.example';
	throw new Error(`${name} must be a URL such as "https://host.example", not "${url}".`);
}
const host = originOf('PUBLIC_SERVICE_HOST', `http://*:${env.PUBLIC_SERVICE_PORT ?? 4400}`);
const SERVICE = new Set(
	['API', 'SOCIAL', 'PANIC_MODE', 'CDN', 'STORAGE', 'PAGES'].map((name) =>
		originOf(`PUBLIC_${name}_URL`, host)
	)
);
if (!/^[\w.-]+$/.test(env.PUBLIC_WEB_HOST ?? 'vorlan.example')) {
	throw new Error('PUBLIC_WEB_HOST must be a host name such as "www.example", without "https://".');
}
const REPORTS = ['PUBLIC_CRASH_REPORT_URL', 'PUBLIC_SESSION_RECORDING_URL']
	.filter((name) => env[name])
	.map((name) => originOf(name));

const BOT_CHECK = [
	'https://www.google.com/recaptcha/',
	'https://www.gstatic.com/recaptcha/'
] as const;

export default defineConfig({
	plugins: [
		standInWarning,
		fontLicenses,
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
					// `data:` and `blob:` are for pictures that the app creates, such as the reader's pages.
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
	// The oldest browsers that support the CSS of Tailwind 4.
	build: { target: ['chrome111', 'safari16.4'], license: { fileName: 'licenses.md' } },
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
