/**
 * Registry of popups by name, so that a feature can open another feature's popup without importing it.
 * The shell fills the table and declares its types.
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

/** The props that callers pass, by popup name. `NamedPopup` sets the props for opening and closing. */
export type PropsByName<Table extends Record<string, PopupLoader>> = {
	[Name in keyof Table]: Table[Name] extends PopupLoader<infer Props>
		? // `infer Props` gives an index signature for a component without props.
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

/** Returns the popup's component if its code is already loaded. */
export const loadedPopup = (name: string) => loaded.get(name);

export async function loadPopup(name: string): Promise<AnyPopup> {
	const { default: Popup } = await loaders.get(name)!();
	loaded.set(name, Popup);
	return Popup;
}

/** Reloads the app if a popup's code no longer exists after a deployment; otherwise shows an error. */
export async function handleMissingPopup(): Promise<void> {
	// After a new deployment, the files of the old build no longer exist.
	if (await updated.check()) location.reload();
	else showGenericError();
}
