import { startUp } from '#lib/shell/start/start-up.ts';

export const ssr = false;

// Reads only the pathname, otherwise SvelteKit would repeat the start-up when the query changes.
export const load = ({ url }) => startUp(url.pathname);
