/** What goes on working without a connection. */
const STAYS = [/^(\/library|\/settings)?\/download/, /\/reader/, /\/menu/, /^\/offline$/];

/** Where the app goes when the connection goes; nothing for staying where it is. */
export function pageAfterChange(change: {
	wasOffline: boolean;
	offline: boolean;
	route: string;
	signedIn: boolean;
}): string | undefined {
	const { wasOffline, offline, route, signedIn } = change;
	const leaves = !wasOffline && offline && signedIn && !STAYS.some((stays) => stays.test(route));
	return leaves ? '/offline' : undefined;
}
