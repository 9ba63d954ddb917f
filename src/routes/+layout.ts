import { startUp } from '#lib/shell/start/start-up.ts';

export const ssr = false;

// Reads nothing but the path, or a change of the query would run it again.
export const load = ({ url }) => startUp(url.pathname);
