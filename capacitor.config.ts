import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
	appId: 'example.vorlan.app',
	appName: 'Vorlan',
	webDir: 'build',
	plugins: {
		// The app hides the splash itself; the time is for a start that never gets so far.
		SplashScreen: { launchShowDuration: 8000, backgroundColor: '#19173a' }
	}
};

export default config;
