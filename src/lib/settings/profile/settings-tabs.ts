import type { Ban } from '#lib/core/records.ts';

/** With the keys of their texts. */
const TABS = [
	{ key: 'profile', text: 'profile' },
	{ key: 'accounts', text: 'synced_accounts' },
	{ key: 'notifications', text: 'notifications' },
	{ key: 'roles', text: 'roles' },
	{ key: 'system', text: 'system' },
	{ key: 'info', text: 'info' }
] as const;

export type SettingsTab = (typeof TABS)[number]['key'];

/** The last one tells of a ban: only who has one sees it. */
export const settingsTabs = (ban?: Ban) =>
	TABS.filter(({ key }) => key !== 'info' || ban?.active === true);

/** An address may name a tab that there isn't. */
export const tabNamed = (name?: string): SettingsTab =>
	TABS.find(({ key }) => key === name)?.key ?? 'profile';
