import { sleep } from './helpers.ts';

/** So long the network and the processor belong to what the user opens. */
const START_MS = 4000;

/** Resolves once the app's start is over: what nobody waits for comes then. */
export const afterStart = sleep(START_MS);
