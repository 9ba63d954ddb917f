import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync } from 'node:fs';

// As the build does.
if (existsSync('.env')) process.loadEnvFile('.env');

// Pages that came encrypted may not call a service that is not, such as the stand-in.
const isPlain = process.env.PUBLIC_SERVICE_HOST?.startsWith('http:');

const config: CapacitorConfig = {
	appId: 'example.vorlan.app',
	appName: 'Vorlan',
	webDir: 'build',
	server: isPlain ? { androidScheme: 'http', cleartext: true } : undefined,
	plugins: {
		// The app hides the splash itself; the time is for a start that never gets so far.
		SplashScreen: { launchShowDuration: 8000, backgroundColor: '#19173a' }
	}
};

export default config;
