/** What goes on working without a connection. */
const STAYS = [/^(\/library|\/settings)?\/download/, /\/reader/, /\/menu/, /^\/offline$/];

/** Whether the offline page comes over the open one when the connection goes. */
export function hidesPage({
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
	return !wasOffline && offline && signedIn && !STAYS.some((stays) => stays.test(route));
}
