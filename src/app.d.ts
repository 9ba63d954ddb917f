import type { PageState as State } from '#lib/core/records.ts';

declare global {
	namespace App {
		// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- SvelteKit reads the type from here
		interface PageState extends State {}
		interface Error {
			code?: string;
			errorId?: string;
			/** The part of the app whose data could not be read. */
			from?: string;
		}
	}

	interface ImportMetaEnv {
		readonly [name: `PUBLIC_${string}`]: string | undefined;
	}
}

export {};
