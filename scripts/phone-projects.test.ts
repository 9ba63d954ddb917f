/** Compares the Android and iOS projects with the app's code, since they can't be compiled here. */
import { execFileSync } from 'node:child_process';
import { existsSync, globSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { PUBLIC_WEB_HOST } from '../src/lib/core/config.ts';
import { readPlugins } from '../tests/phone.ts';

const read = (path: string) => readFileSync(path, 'utf8');
const all = (text: string, pattern: RegExp) =>
	[...text.matchAll(pattern)].map((match) => match[1]!);
const unique = (names: string[]) => [...new Set(names)].sort();

const MANIFEST = read('android/app/src/main/AndroidManifest.xml');

/** Without these Info.plist keys, iOS kills an app that opens the camera or saves a picture. */
const REASONS = {
	image: ['NSCameraUsageDescription', 'NSPhotoLibraryUsageDescription'],
	video: [
		'NSCameraUsageDescription',
		'NSMicrophoneUsageDescription',
		'NSPhotoLibraryUsageDescription'
	]
};
/** iOS lets users save any picture that they press and hold. */
const REASON_TO_SAVE = 'NSPhotoLibraryAddUsageDescription';

test('Info.plist explains exactly the permissions that the app’s pictures and file inputs need', () => {
	const fields = globSync('src/**/*.svelte')
		.map(read)
		.filter((file) => file.includes('type="file"'));
	const kinds = fields.flatMap((file) => all(file, /accept="(\w+)/g)) as (keyof typeof REASONS)[];
	const asked = all(read('ios/App/App/Info.plist'), /<key>(NS\w+UsageDescription)/g);
	const needed = [REASON_TO_SAVE, ...kinds.flatMap((kind) => REASONS[kind])];
	expect(unique(asked)).toEqual(unique(needed));
});

/** Pages that links don't open in the app: internal ones, and those that are also on the web site. */
const UNLINKED = /^\/(dev|logout|menu|offline|reload|support\/documentation|\[)/;

test('the Android manifest contains the paths of all pages that links can open', () => {
	const single = all(MANIFEST, /android:path="([^"]+)"/g);
	const prefixes = all(MANIFEST, /android:pathPrefix="([^"]+)"/g);
	const pages = globSync('src/routes/**/+page.svelte')
		.map((file) => file.slice('src/routes'.length, -'/+page.svelte'.length))
		.filter((page) => !UNLINKED.test(page));
	const opens = (page: string) =>
		single.includes(page) || prefixes.some((prefix) => page.startsWith(prefix));
	expect(pages.filter((page) => !opens(page))).toEqual([]);
	expect(prefixes.filter((prefix) => UNLINKED.test(prefix))).toEqual([]);
});

test('both systems have the plugin methods that the app calls', () => {
	const systems = { ios: readPlugins('ios'), android: readPlugins('android') };
	const calls = globSync('src/lib/platform/*.ts')
		.flatMap((file) => all(read(file), /\b([A-Z]\w+\.\w+)\(/g))
		.map((call) => call.split('.') as [plugin: string, method: string])
		.filter(([plugin]) => systems.ios.has(plugin) || systems.android.has(plugin));
	const missing = Object.entries(systems).flatMap(([system, plugins]) =>
		calls
			.filter(([plugin, method]) => !plugins.get(plugin)?.has(method))
			.map((call) => `${system}: ${call.join('.')}`)
	);
	// The app only calls these on Android.
	expect(unique(missing)).toEqual(['ios: App.exitApp', 'ios: LocalNotifications.createChannel']);
});

test('Swift packages of plugins have unique folder and target names, without which the iPhone app can’t be built', () => {
	const folders = all(read('ios/App/CapApp-SPM/Package.swift'), /path: "(?:\.\.\/)+([^"]+)"/g);
	const targets = folders.flatMap((folder) =>
		all(read(`${folder}/Package.swift`), /\.target\(\s*name: "([^"]+)"/g)
	);
	for (const names of [folders.map((folder) => basename(folder)), targets])
		expect(unique(names)).toEqual(names.toSorted());
});

/** The committed files that `npx cap sync` writes: they list the plugins. */
const SYNCED = [
	'android/capacitor.settings.gradle',
	'android/app/capacitor.build.gradle',
	'ios/App/CapApp-SPM/Package.swift'
];

test.skipIf(!existsSync('build/index.html'))(
	'`npx cap sync` sets all variables of the projects, and changes no committed file',
	{ timeout: 180_000 },
	() => {
		const before = SYNCED.map(read);
		execFileSync('cap', ['sync'], { stdio: 'pipe' });
		expect(SYNCED.map(read)).toEqual(before);

		const given = read('ios/App/App.xcconfig');
		expect(read('android/app.properties')).toBe(given);
		expect(given).toContain(`WEB_HOST = ${PUBLIC_WEB_HOST}\n`);
		const ios = ['Info.plist', 'App.entitlements', '../App.xcodeproj/project.pbxproj'];
		const named = [
			...ios.flatMap((file) => all(read(`ios/App/App/${file}`), /\$\(([A-Z_]+)\)/g)),
			...all(read('android/app/build.gradle'), /\bapp\.([A-Z_]+)/g)
		];
		const own = named.filter(
			(name) => !/^(EXECUTABLE|PRODUCT|TARGET|MARKETING|CURRENT)_/.test(name)
		);
		expect(unique(own)).toEqual(unique(all(given, /^(\w+) =/gm)));
	}
);
