import { currentTime } from '#lib/core/app-return.ts';

/** Whether the user can read a chapter now, has to buy it, or has to wait for its release. */
export type Verdict = 'read' | 'buy' | 'wait';

interface Readable {
	releaseDate?: string;
	preorder?: boolean;
	/** Whether at least the first pages are free. */
	free?: boolean;
}

export interface Access {
	owned?: boolean;
	/** Whether the user's account owns the publisher. */
	isEditor?: boolean;
	/** Whether the user's subscription includes the volume or chapter. */
	subscribed?: boolean;
}

export const isReleased = ({ releaseDate }: { releaseDate?: string }, now = currentTime()) =>
	!releaseDate || Date.parse(releaseDate) <= now;

export function readingVerdict(
	item: Readable,
	{ owned = false, isEditor = false, subscribed = false }: Access,
	now = currentTime()
): Verdict {
	const isTheirs = owned || isEditor;
	if (!isReleased(item, now)) return item.preorder && !isTheirs ? 'buy' : 'wait';
	return isTheirs || subscribed || item.free ? 'read' : 'buy';
}
