import { MediaQuery } from 'svelte/reactivity';

/** Wide screens display popups as centred cards instead of sheets. */
export const wideScreen = new MediaQuery('(min-width: 639px)');
