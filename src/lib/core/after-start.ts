import { sleep } from './helpers.ts';

/** Time reserved for loading the first page. */
const START_MS = 4000;

/** Resolves when low-priority work may start after the app's launch. */
export const afterStart = sleep(START_MS);
