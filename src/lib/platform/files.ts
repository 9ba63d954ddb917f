export {
	Filesystem as deviceFiles,
	Directory as DeviceDirectory,
	Encoding as TextEncoding
} from '@capacitor/filesystem';
