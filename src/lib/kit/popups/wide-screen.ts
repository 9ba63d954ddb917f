import { MediaQuery } from 'svelte/reactivity';

/** From this width on popups are cards in the middle of the screen instead of sheets. */
export const wideScreen = new MediaQuery('(min-width: 639px)');
