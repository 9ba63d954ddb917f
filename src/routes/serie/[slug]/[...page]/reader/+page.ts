import { prefetchChapter } from '#lib/reader/frame/load-reader.ts';

/**
 * Preloads the chapter while the reader is created. `untrack`: the reader loads further chapters itself.
 */
export const load = ({ url, untrack }) => prefetchChapter(untrack(() => url.pathname));
