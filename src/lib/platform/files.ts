import { Filesystem } from '@capacitor/filesystem';
import { isNative } from './device.ts';
import { webFiles } from './web-files.ts';

export { Directory as DeviceDirectory, Encoding as TextEncoding } from '@capacitor/filesystem';

/**
 * In browsers, replaces the plugin's own implementation, which reads every file of a folder to list it.
 */
export const deviceFiles: Pick<typeof Filesystem, keyof typeof webFiles> = isNative()
	? Filesystem
	: webFiles;
