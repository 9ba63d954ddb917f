import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync } from 'node:fs';

// Reads the same settings as the build. Tests always use the stand-in service.
if (existsSync('.env') && !process.env.VITEST) process.loadEnvFile('.env');

// With an http service such as the stand-in, the app's pages must use http, too: https pages can't send
// requests to it.
const isPlain = process.env.PUBLIC_SERVICE_HOST?.startsWith('http:');

const GROUND = '#0c0b1a';

const config: CapacitorConfig = {
	appId: 'example.vorlan.app',
	appName: 'Vorlan',
	webDir: 'build',
	// The same colour as in `src/app.html`, so that nothing flashes at the start.
	backgroundColor: GROUND,
	server: isPlain ? { androidScheme: 'http' } : undefined,
	plugins: {
		// The app hides the splash screen when it has started. The duration is a limit in case the start fails.
		SplashScreen: { launchShowDuration: 8000, backgroundColor: GROUND },
		// Light icons in the status bar, also if the phone uses its light theme.
		SystemBars: { style: 'DARK', initialViewportFitValueHint: 'cover' },
		SocialLogin: { providers: { twitter: false }, logLevel: 1 }
	}
};

export default config;
