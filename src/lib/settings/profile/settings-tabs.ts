import type { Ban } from '#lib/core/records.ts';

/** Tabs of the settings page. `text` is the last part of the translation key. */
const TABS = [
	{ key: 'profile', text: 'profile' },
	{ key: 'accounts', text: 'synced_accounts' },
	{ key: 'notifications', text: 'notifications' },
	{ key: 'roles', text: 'roles' },
	{ key: 'system', text: 'system' },
	{ key: 'info', text: 'info' }
] as const;

export type SettingsTab = (typeof TABS)[number]['key'];

/** The tab "info" is only displayed to banned users. */
export const settingsTabs = (ban?: Ban) =>
	TABS.filter(({ key }) => key !== 'info' || ban?.active === true);

/** Returns the default tab for unknown names, which a URL may contain. */
export const tabNamed = (name?: string): SettingsTab =>
	TABS.find(({ key }) => key === name)?.key ?? 'profile';
