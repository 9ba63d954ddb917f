import js from '@eslint/js';
import prettier from 'eslint-config-prettier';
import svelte from 'eslint-plugin-svelte';
import globals from 'globals';
import ts from 'typescript-eslint';

import { layers } from './scripts/layers.js';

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
	{
		files: ['src/lib/**/*.svelte'],
		rules: {
			'no-restricted-syntax': [
				'error',
				{
					selector:
						'SvelteElement[name.name=/^(Input|SearchInput|Textarea|Select|(Email|Password|NewPassword)Field)$/] > SvelteStartTag > :matches(SvelteAttribute, SvelteShorthandAttribute)[key.name="error"]',
					message:
						'A field takes its error away with the next edit. Bind it, or the same error doesn’t show again.'
				}
			]
		}
	},
	{
		files: ['src/lib/**/*.ts'],
		rules: {
			'no-restricted-syntax': [
				'error',
				{
					selector:
						'AssignmentPattern[left.name="now"] > :matches(CallExpression[callee.object.name="Date"], NewExpression[arguments.length=0], CallExpression[callee.name="dayjs"][arguments.length=0])',
					message:
						'Use `currentTime()` of core/app-return.ts, so that screens update when the app returns to the foreground.'
				}
			]
		}
	},
	{
		files: ['src/lib/**'],
		plugins: { vorlan: { rules: { layers } } },
		rules: {
			'vorlan/layers': 'error',
			'no-restricted-properties': [
				'error',
				{
					object: 'URL',
					property: 'canParse',
					message: 'Phones that the app runs on lack it: use `parseUrl` of core/helpers.ts.'
				}
			]
		}
	}
);
