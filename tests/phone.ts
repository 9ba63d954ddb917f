/**
 * Runs the app as on a phone, with Capacitor's own bridge. The native side is simulated, with the plugins
 * and methods that the Swift and Java sources of the plugins and of this project declare.
 */
import * as fs from 'node:fs';
import { dirname, join } from 'node:path';
import type { Page } from 'playwright/test';

type System = 'ios' | 'android';

const PLUGINS = 'node_modules/@{capacitor,capacitor-community,capgo}/*';
const BRIDGE = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js';

/** Where each system's sources are, and how they declare plugins, methods and methods that they lack. */
const SOURCES = {
	ios: {
		files: [`${PLUGINS}/{ios/,}Sources/**/*.{swift,m}`, 'ios/App/App/*.swift'],
		plugin: /(?:let jsName = |CAP_PLUGIN\(\w+, )"(\w+)"/,
		method: /(?:CAPPluginMethod\(name: "|CAP_PLUGIN_METHOD\()(\w+)/g,
		unimplemented: /func (\w+)\(_ call: CAPPluginCall\) \{\s*call\.unimplemented/g
	},
	android: {
		files: [
			`${PLUGINS}/{android,capacitor}/src/main/**/*.{java,kt}`,
			'android/app/src/main/java/**/*.java'
		],
		plugin: /@CapacitorPlugin(?:\(\s*name = "(\w+)"|[^]*?class (\w+?)(?:Plugin)? )/,
		method: /@PluginMethod[^{]*?(\w+)\((?:final )?(?:PluginCall|call)/g,
		unimplemented: /void (\w+)\(PluginCall call\) \{\s*call\.unimplemented/g
	}
};

/** Methods that Capacitor's base class gives to each plugin. */
const INHERITED = ['addListener', 'removeListener', 'checkPermissions', 'requestPermissions'];

/** Returns the names of the methods that the system's sources declare, by plugin. */
export function readPlugins(system: System): Map<string, Set<string>> {
	const { files, plugin, method, unimplemented } = SOURCES[system];
	const plugins = new Map<string, Set<string>>();
	for (const path of fs.globSync(files)) {
		const source = fs.readFileSync(path, 'utf8');
		const name = plugin.exec(source)?.slice(1).find(Boolean);
		if (!name) continue;
		const all = (pattern: RegExp) => [...source.matchAll(pattern)].map((match) => match[1]!);
		const methods = new Set([...INHERITED, ...all(method)]);
		plugins.set(name, methods.difference(new Set(all(unimplemented))));
	}
	return plugins;
}

interface Call {
	callbackId: string;
	pluginId?: string;
	methodName: string;
	options: Record<string, string>;
}

interface PhoneWindow {
	Capacitor: { fromNative: (answer: object) => void };
	callPhone: (call: Call) => Promise<object>;
	phoneListeners: Call[];
}

/** Connects Capacitor's bridge with the simulated native side. Runs in the page. */
function connectBridge(system: System) {
	const app = window as unknown as PhoneWindow & Record<string, unknown>;
	app.phoneListeners = [];
	async function postMessage(call: Call) {
		const { pluginId, methodName, options } = call;
		if (methodName === 'addListener') app.phoneListeners.push(call);
		else if (methodName === 'removeListener') {
			const others = app.phoneListeners.filter((one) => one.callbackId !== options.callbackId);
			app.phoneListeners = others;
		} else if (pluginId) {
			app.Capacitor.fromNative({ ...call, ...(await app.callPhone(call)) });
		}
	}
	app.CapacitorNativeConfig = { cookiesEnabled: false, httpEnabled: false };
	if (system === 'ios') app.webkit = { messageHandlers: { bridge: { postMessage } } };
	else app.androidBridge = { postMessage: (text: string) => postMessage(JSON.parse(text)) };
}

interface FileOptions {
	path: string;
	from: string;
	to: string;
	data: string;
	encoding?: 'utf8';
	recursive?: boolean;
}

/** `path` is an absolute path: for `rename`, the one that `from` and `to` are relative to. */
const files = {
	mkdir({ path, recursive }: FileOptions) {
		if (fs.existsSync(path)) throw new Error('The directory exists already.');
		fs.mkdirSync(path, { recursive });
	},
	writeFile({ path, data, encoding, recursive }: FileOptions) {
		if (recursive) fs.mkdirSync(dirname(path), { recursive });
		fs.writeFileSync(path, data, encoding ?? 'base64');
	},
	readFile: ({ path, encoding }: FileOptions) => ({
		data: fs.readFileSync(path, encoding ?? 'base64')
	}),
	deleteFile: ({ path }: FileOptions) => fs.unlinkSync(path),
	rename: ({ path, from, to }: FileOptions) => fs.renameSync(join(path, from), join(path, to)),
	rmdir: ({ path, recursive }: FileOptions) => fs.rmSync(path, { recursive }),
	readdir: ({ path }: FileOptions) => ({
		files: fs.readdirSync(path, { withFileTypes: true }).map((entry) => ({
			name: entry.name,
			type: entry.isFile() ? 'file' : 'directory',
			size: fs.statSync(join(path, entry.name)).size
		}))
	})
};

/**
 * Must be called before a page is loaded. The phone's files are stored in `folder`. Returns functions that
 * simulate events of the phone. `service.signIn` has no effect, because the app doesn't use the browser's
 * storage here.
 */
export async function connectPhone(page: Page, system: System, folder: string) {
	const preferences = new Map<string, string>();
	let isOnline = true;

	/** Sends an event of a plugin as soon as the app listens to it. */
	const send = (plugin: string, event: string, data: object = {}) =>
		page.waitForFunction(
			([plugin, event, data]) => {
				const { Capacitor, phoneListeners } = window as unknown as PhoneWindow;
				const listeners = phoneListeners.filter(
					({ pluginId, options }) => pluginId === plugin && options.eventName === event
				);
				for (const call of listeners)
					Capacitor.fromNative({ ...call, success: true, save: true, data });
				return listeners.length > 0;
			},
			[plugin, event, data] as const,
			{ polling: 100, timeout: 20_000 }
		);

	/** Results of the plugins' methods. The others return nothing. */
	const results: Record<string, (options: Call['options']) => unknown> = {
		async 'Browser.open'({ url }) {
			const opened = page.waitForEvent('popup');
			await page.evaluate((url) => void open(url), url);
			(await opened).on('close', () =>
				system === 'android' ? send('App', 'resume') : send('Browser', 'browserFinished')
			);
		},
		'Device.getId': () => ({ identifier: 'phone' }),
		'Device.getInfo': () => ({ platform: system, osVersion: '18' }),
		'DeviceStorage.getInfo': () => ({ total: 64e9, free: 5e9 }),
		'LocalNotifications.requestPermissions': () => ({ display: 'granted' }),
		'Network.getStatus': () => ({ connected: isOnline }),
		'Preferences.get': ({ key }) => ({ value: preferences.get(key!) ?? null }),
		'Preferences.remove': ({ key }) => void preferences.delete(key!),
		'Preferences.set': ({ key, value }) => void preferences.set(key!, value!),
		'PushNotifications.checkPermissions': () => ({ receive: 'granted' }),
		'PushNotifications.register': () =>
			void send('PushNotifications', 'registration', { value: 'token' }),
		'SocialLogin.login': ({ provider }) => ({
			result: { responseType: 'online', accessToken: { token: `${provider}:ondina@example.com` } }
		}),
		'StatusBar.getInfo': () => ({ visible: true, height: 50 }),
		// Tests look for the text of native toasts in the page.
		'Toast.show': ({ text }) =>
			page.evaluate((text) => {
				document.body.append(Object.assign(document.createElement('p'), { textContent: text }));
			}, text)
	};

	async function call({ pluginId, methodName, options = {} }: Call) {
		if (pluginId !== 'Filesystem') return results[`${pluginId}.${methodName}`]?.(options);
		// Android has no library directory, so the plugin uses the one for data.
		const isMissing = system === 'android' && options.directory === 'LIBRARY';
		const path = join(folder, isMissing ? 'DATA' : options.directory!, options.path ?? '');
		return files[methodName as keyof typeof files]({ ...(options as object), path } as FileOptions);
	}

	await page.exposeFunction('callPhone', (request: Call) =>
		call(request).then(
			(data = {}) => ({ success: true, data }),
			({ message }) => ({ success: false, error: { message } })
		)
	);
	const headers = Array.from(readPlugins(system), ([name, methods]) => ({
		name,
		methods: [...methods].map((name) =>
			name.endsWith('Listener') ? { name } : { name, rtype: 'promise' }
		)
	}));
	await page.addInitScript({
		content: `(${connectBridge})('${system}');
			${fs.readFileSync(BRIDGE, 'utf8')}
			Capacitor.PluginHeaders = ${JSON.stringify(headers)};`
	});
	return {
		send,
		async setOnline(online: boolean) {
			isOnline = online;
			await page.context().setOffline(!online);
			await send('Network', 'networkStatusChange', { connected: online });
		}
	};
}
