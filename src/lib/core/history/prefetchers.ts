/**
 * What a page asks for as soon as somebody is on the way to its address, by the route's id. The router
 * itself asks a page only after the next frame, since the browser takes that long to find its code.
 */
export const prefetchers = new Map<string, (address: string) => unknown>();
