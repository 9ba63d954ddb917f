import type { Component } from 'svelte';

type Popup = Component<Record<string, unknown>>;

/** The popup's file, read when it first opens. The popup may stand in any folder. */
export type PopupFiles = Record<string, () => Promise<unknown>>;

const loaded = new Map<string, Popup>();

/** A popup that was read before opens without a detour. */
export const loadedPopup = (files: PopupFiles) => loaded.get(Object.keys(files)[0] ?? '');

/** Nothing when no such popup exists yet. */
export async function loadPopup(files: PopupFiles): Promise<Popup | undefined> {
	const [entry] = Object.entries(files);
	if (!entry) return undefined;
	const [path, load] = entry;
	const { default: popup } = (await load()) as { default: Popup };
	loaded.set(path, popup);
	return popup;
}
