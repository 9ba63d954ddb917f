/** Pages that also work offline. */
const STAYS = [
	/^(\/library|\/settings)?\/download/,
	/^\/support(\/(contact|faq|who-we-are))?$/,
	/\/documentation/,
	/\/reader$/,
	/^\/menu/,
	/^\/offline$/
];

/** Whether the page of a path or route also works offline. */
export const worksOffline = (path: string) =>
	STAYS.some((stays) => stays.test(path.split('?')[0]!));

/** Whether to show the offline page on top of the current one after the connection was lost. */
export function needsOfflinePage({
	wasOffline,
	offline,
	route,
	signedIn
}: {
	wasOffline: boolean;
	offline: boolean;
	route: string;
	signedIn: boolean;
}): boolean {
	return !wasOffline && offline && signedIn && !worksOffline(route);
}
