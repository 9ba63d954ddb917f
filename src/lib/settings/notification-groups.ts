import type { Lookup } from '#lib/core/i18n/i18n.ts';
import type { NotificationSettings } from '#lib/core/records.ts';

export type NotificationGroup = keyof NotificationSettings;

/** Group of notification settings with its texts. */
export interface NotificationSetting {
	id: NotificationGroup;
	title: string;
	description: string;
	children: { id: string; name: string; value: boolean }[];
}

const KINDS: Record<NotificationGroup, readonly string[]> = {
	friends: ['recommendations', 'requests', 'gifts'],
	community: ['discussions', 'shares', 'reactions'],
	calendar: ['releases', 'events', 'announcements', 'adaptations']
};

/** Returns a group's texts and switches. Kinds that are missing in the settings are switched off. */
export function describeGroup(
	id: NotificationGroup,
	settings: NotificationSettings | undefined,
	t: Lookup
): NotificationSetting {
	const texts = `ctx.profile.settings_submenu.notifications.${id}`;
	const values: Record<string, boolean | undefined> = settings?.[id] ?? {};
	return {
		id,
		title: t(`${texts}.title`),
		description: t(`${texts}.description`),
		children: KINDS[id].map((kind) => ({
			id: kind,
			name: t(`${texts}.${kind}`),
			value: values[kind] ?? false
		}))
	};
}
