import type { Attachment } from 'svelte/attachments';
import { lightImpact } from '#lib/core/haptics.ts';
import type { IconName } from '../media/icons.ts';

export interface TabEntry {
	key: string;
	/** With an empty string, the tab displays only its icon. */
	title?: string;
	/** Accessible name of a tab without a title; by default its `key`. */
	label?: string;
	icon?: IconName;
	iconPosition?: 'start' | 'end';
	/** "notification" displays a dot beside the title. */
	special?: string;
	/** Number displayed after the title; hidden if 0. */
	badge?: number;
}

export interface TabSwitchEntry extends TabEntry {
	/** Reason why the tab can't be selected, displayed when the user taps it. */
	disabled?: string;
	image?: string;
}

export interface TabClick {
	activeTab: string;
	previousTab: string;
}

export interface TabBarProps<Entry extends TabEntry> {
	tabs?: Entry[];
	/** Key of the active tab; by default that of the first tab. */
	currentActiveTab?: string;
	disableTabs?: boolean;
	fullWidth?: boolean;
	variant?: 'with-indicator' | 'classic';
	/** ID of the element that displays the active tab's content; its attributes come from `tabPanel()`. */
	panel?: string;
	onTabClicked?: (detail: TabClick) => void;
}

export interface TabItemProps {
	active?: boolean;
	/** Whether the Tab key reaches this tab. Arrow keys reach the others. */
	focusable?: boolean;
	id?: string;
	/** ID of the tab panel; only set for the active tab. */
	panel?: string;
	tabRef?: HTMLButtonElement | null;
	onTabClicked?: (detail: { tab: string }) => void;
}

export const tabId = (panel: string, key: string) => `${panel}-${key.replace(/\W/g, '-')}`;

/** Attributes of the element that displays the active tab's content, for screen readers. */
export const tabPanel = (panel: string, activeTab = '') =>
	({ id: panel, role: 'tabpanel', 'aria-labelledby': tabId(panel, activeTab) }) as const;

export const tabAttributes = ({ active, focusable = active, id, panel }: TabItemProps) =>
	({
		type: 'button',
		role: 'tab',
		id,
		'aria-selected': active ?? false,
		'aria-controls': panel,
		tabindex: focusable ? 0 : -1
	}) as const;

/** Haptic feedback for a tap on a tab. Also scrolls the tab to the centre of its bar. */
export function acknowledgeTap(button: HTMLElement | null | undefined): void {
	button?.scrollIntoView({ behavior: 'smooth', inline: 'center', block: 'nearest' });
	lightImpact();
}

const KEY_TARGETS: Record<string, (index: number, count: number) => number> = {
	ArrowRight: (index, count) => (index + 1) % count,
	ArrowLeft: (index, count) => (index - 1 + count) % count,
	Home: () => 0,
	End: (_, count) => count - 1
};

/** Arrow keys only move the focus and Enter selects, so that passing a tab doesn't load its content. */
export const arrowKeys: Attachment<HTMLElement> = (bar) => {
	const move = (event: KeyboardEvent) => {
		const tabs = [...bar.querySelectorAll<HTMLElement>('[role=tab]')];
		const index = tabs.indexOf(document.activeElement as HTMLElement);
		const target = index < 0 ? undefined : KEY_TARGETS[event.key]?.(index, tabs.length);
		if (target === undefined) return;
		event.preventDefault();
		tabs[target]?.focus();
	};
	bar.addEventListener('keydown', move);
	return () => bar.removeEventListener('keydown', move);
};
