/**
 * Popups by name: whoever opens one needs not know which feature brings it. The shell holds the table
 * of them all, and tells its types here.
 */
import { updated } from '$app/state';
import type { Component } from 'svelte';
import { showGenericError } from '../notice.ts';

// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the shell's table fills it
export interface Popups {}

export type PopupName = keyof Popups;

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- a component's type is exact about its props
export type PopupLoader<Props extends object = any> = () => Promise<
	// eslint-disable-next-line @typescript-eslint/no-explicit-any -- whatever it exports and binds
	{ default: Component<Props, any, any> }
>;

/** What callers give, by the popup's name; opening and closing are the host's. */
export type PropsByName<Table extends Record<string, PopupLoader>> = {
	[Name in keyof Table]: Table[Name] extends PopupLoader<infer Props>
		? // A component without props takes none by any name.
			string extends keyof Props
			? object
			: Omit<Props, 'isOpen' | 'onDismiss' | 'onClose'>
		: never;
};

export type PopupProps<Name extends PopupName> = Popups[Name];

type AnyPopup = Component<Record<string, unknown>>;

const loaders = new Map<string, PopupLoader>();
const loaded = new Map<string, AnyPopup>();

export function setPopups(table: Record<string, PopupLoader>): void {
	for (const [name, load] of Object.entries(table)) loaders.set(name, load);
}

/** A popup that was read before opens without a detour. */
export const loadedPopup = (name: string) => loaded.get(name);

export async function loadPopup(name: string): Promise<AnyPopup> {
	const { default: Popup } = await loaders.get(name)!();
	loaded.set(name, Popup);
	return Popup;
}

/** For whoever has opened a popup whose code didn't come. */
export async function handleMissingPopup(): Promise<void> {
	// Another build may have taken the place of this one, with all its files.
	if (await updated.check()) location.reload();
	else showGenericError();
}
