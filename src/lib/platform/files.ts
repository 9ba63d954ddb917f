import { Filesystem, type Directory } from '@capacitor/filesystem';
import { isNative } from './device.ts';
import { webFiles } from './web-files.ts';

export { Directory as DeviceDirectory, Encoding as TextEncoding } from '@capacitor/filesystem';

/**
 * In browsers, replaces the plugin's own implementation, which reads every file of a folder to list it.
 */
export const deviceFiles: Pick<typeof Filesystem, keyof typeof webFiles> = isNative()
	? Filesystem
	: webFiles;

/** Renames a file, replacing an existing one. Only available on phones. */
export const renameFile = (from: string, to: string, directory: Directory) =>
	Filesystem.rename({ from, to, directory, toDirectory: directory });
