import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync } from 'node:fs';

// As the build does; tests keep to the stand-in.
if (existsSync('.env') && !process.env.VITEST) process.loadEnvFile('.env');

// Pages that came encrypted may not call a service that is not, such as the stand-in.
const isPlain = process.env.PUBLIC_SERVICE_HOST?.startsWith('http:');

const GROUND = '#0c0b1a';

const config: CapacitorConfig = {
	appId: 'example.vorlan.app',
	appName: 'Vorlan',
	webDir: 'build',
	// Those of the app's first frame, so that nothing flashes at the start.
	backgroundColor: GROUND,
	server: isPlain ? { androidScheme: 'http' } : undefined,
	plugins: {
		// The app hides the splash itself; the time is for a start that never gets so far.
		SplashScreen: { launchShowDuration: 8000, backgroundColor: GROUND },
		// Light signs on the dark app, on phones of either colour.
		SystemBars: { style: 'DARK', initialViewportFitValueHint: 'cover' },
		SocialLogin: { providers: { twitter: false }, logLevel: 1 }
	}
};

export default config;
