import { prefetchChapter } from '#lib/reader/frame/load-reader.ts';

/** The chapter travels while its screen is built. Once there, the reader asks for the others itself. */
export const load = ({ url, untrack }) => prefetchChapter(untrack(() => url.pathname));
