import js from '@eslint/js';
import prettier from 'eslint-config-prettier';
import svelte from 'eslint-plugin-svelte';
import globals from 'globals';
import ts from 'typescript-eslint';

/**
 * Imports point one way: features, shell, kit, core, platform. Of the shell, features use only what
 * is open to them.
 */
const LAYERS = ['platform', 'core', 'kit', 'shell'];
const OPEN_SHELL = [
	'coming.ts',
	'navigation/open-serie.ts',
	'popups/LazyPopup.svelte',
	'reading/offline-progress.ts',
	'session/renew-screens.ts',
	'start/push.ts',
	'toasts/toast.ts'
];

/**
 * @param {string[]} files
 * @param {string} regex
 * @param {string} message
 * @returns {import('eslint').Linter.Config}
 */
const forbidImports = (files, regex, message) => ({
	files,
	rules: { 'no-restricted-imports': ['error', { patterns: [{ regex, message }] }] }
});

export default ts.config(
	{ ignores: ['.svelte-kit/', 'build/', 'android/', 'ios/', 'static/', 'service/.cache/'] },
	js.configs.recommended,
	ts.configs.recommended,
	svelte.configs.recommended,
	prettier,
	svelte.configs.prettier,
	{ languageOptions: { globals: { ...globals.browser, ...globals.node } } },
	{
		files: ['**/*.svelte', '**/*.svelte.ts'],
		languageOptions: { parserOptions: { parser: ts.parser } }
	},
	{
		rules: {
			// TypeScript itself checks names, and knows the types that this rule takes for variables.
			'no-undef': 'off',
			'@typescript-eslint/no-unused-vars': [
				'error',
				{ argsIgnorePattern: '^_', varsIgnorePattern: '^_', caughtErrors: 'none' }
			],
			// The app is served from the root of its host, so links need no resolving.
			'svelte/no-navigation-without-resolve': 'off'
		}
	},
	forbidImports(
		['src/lib/**'],
		`^#lib/shell/(?!(${OPEN_SHELL.join('|')})$)`,
		'The shell opens other files to features; see eslint.config.js.'
	),
	...LAYERS.map((layer, index) =>
		forbidImports(
			[`src/lib/${layer}/**`],
			`^#lib/(?!(${LAYERS.slice(0, index + 1).join('|')})/)`,
			`What "${layer}" builds on lies below it.`
		)
	)
);
