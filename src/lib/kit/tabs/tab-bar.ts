import type { Attachment } from 'svelte/attachments';
import { lightImpact } from '#lib/core/haptics.ts';

export interface TabEntry {
	key: string;
	/** An empty title makes a tab of its icon alone. */
	title?: string;
	/** The name read out for one without a title; else its key is. */
	label?: string;
	icon?: string;
	iconPosition?: 'start' | 'end';
	/** "notification" marks the tab with a dot. */
	special?: string;
	/** A number beside the title; 0 shows none. */
	badge?: number;
}

export interface TabSwitchEntry extends TabEntry {
	/** Why the tab cannot be chosen; told to whoever taps it. */
	disabled?: string;
	image?: string;
}

export interface TabClick {
	activeTab: string;
	previousTab: string;
}

export interface TabBarProps<Entry extends TabEntry> {
	tabs?: Entry[];
	/** The first tab's key when the owner names none. */
	currentActiveTab?: string;
	disableTabs?: boolean;
	fullWidth?: boolean;
	variant?: 'with-indicator' | 'classic';
	/** The id of what the tabs show, which spreads `tabPanel`. */
	panel?: string;
	onTabClicked?: (detail: TabClick) => void;
}

/** What a bar tells each of its tabs. */
export interface TabItemProps {
	active?: boolean;
	/** Reached by the Tab key; the others by the arrows. */
	focusable?: boolean;
	id?: string;
	/** The id of what it shows now. */
	panel?: string;
	tabRef?: HTMLButtonElement | null;
	onTabClicked?: (detail: { tab: string }) => void;
}

export const tabId = (panel: string, key: string) => `${panel}-${key.replace(/\W/g, '-')}`;

/** Tells a screen reader that an element is what the active tab of a bar shows. */
export const tabPanel = (panel: string, activeTab = '') =>
	({ id: panel, role: 'tabpanel', 'aria-labelledby': tabId(panel, activeTab) }) as const;

/** Of the button that is a tab. */
export const tabAttributes = ({ active, focusable = active, id, panel }: TabItemProps) =>
	({
		type: 'button',
		role: 'tab',
		id,
		'aria-selected': active ?? false,
		'aria-controls': panel,
		tabindex: focusable ? 0 : -1
	}) as const;

/** What a tap on a tab feels like, and brings the tab to the middle of its bar. */
export function answerTap(button: HTMLElement | null | undefined): void {
	button?.scrollIntoView({ behavior: 'smooth', inline: 'center', block: 'nearest' });
	lightImpact();
}

const STEPS: Record<string, (index: number, count: number) => number> = {
	ArrowRight: (index, count) => (index + 1) % count,
	ArrowLeft: (index, count) => (index - 1 + count) % count,
	Home: () => 0,
	End: (_, count) => count - 1
};

/** Arrow keys move along the tabs; Enter chooses, so that passing by loads nothing. */
export const arrowKeys: Attachment<HTMLElement> = (bar) => {
	const move = (event: KeyboardEvent) => {
		const tabs = [...bar.querySelectorAll<HTMLElement>('[role=tab]')];
		const index = tabs.indexOf(document.activeElement as HTMLElement);
		const target = index < 0 ? undefined : STEPS[event.key]?.(index, tabs.length);
		if (target === undefined) return;
		event.preventDefault();
		tabs[target]?.focus();
	};
	bar.addEventListener('keydown', move);
	return () => bar.removeEventListener('keydown', move);
};
