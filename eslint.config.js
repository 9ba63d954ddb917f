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
			// TypeScript reports undefined names itself. This rule would also report global types.
			'no-undef': 'off',
			'@typescript-eslint/no-unused-vars': [
				'error',
				{ argsIgnorePattern: '^_', varsIgnorePattern: '^_', caughtErrors: 'none' }
			],
			// The app is served from the root of its host, so links don't need `resolve()`.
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
						'Use `bind:error`. The field clears its error on input; without the binding, it wouldn’t display the same error again.'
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
					message:
						'The oldest supported phones lack `URL.canParse`. Use `parseUrl` of core/helpers.ts.'
				}
			]
		}
	}
);
