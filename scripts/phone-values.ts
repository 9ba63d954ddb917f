/**
 * Writes version, link host and identifiers from the app's configuration to both phone projects.
 * Runs at the end of `npx cap sync`, which also reads `.env`.
 */
import { writeFileSync } from 'node:fs';
import { runnerImport } from 'vite';

const { module: config } = await runnerImport<typeof import('../src/lib/core/config.ts')>(
	'./src/lib/core/config.ts',
	{ envPrefix: 'PUBLIC_' }
);

const version = config.PUBLIC_APP_VERSION.split('.').map(Number).join('.');
const values = {
	APP_ID: config.PUBLIC_APP_BUNDLE_ID,
	APP_VERSION: version,
	// App stores reject a build whose number isn't higher than the previous one.
	APP_BUILD: Number(config.PUBLIC_APP_VERSION.replaceAll('.', '') + config.PUBLIC_APP_BUILD),
	WEB_HOST: config.PUBLIC_WEB_HOST,
	GOOGLE_URL_SCHEME: config.PUBLIC_GOOGLE_IOS_CLIENT_ID.split('.').reverse().join('.'),
	FACEBOOK_APP_ID: config.PUBLIC_FACEBOOK_APP_ID,
	FACEBOOK_CLIENT_TOKEN: config.PUBLIC_FACEBOOK_CLIENT_TOKEN
};
const lines = Object.entries(values).map(([name, value]) => `${name} = ${value}\n`);
for (const file of ['android/app.properties', 'ios/App/App.xcconfig']) {
	writeFileSync(file, lines.join(''));
}
