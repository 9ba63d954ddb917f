export { Preferences as preferenceStore } from '@capacitor/preferences';
