/** What stands between the user and something that they tapped to read it. */
export type Verdict = 'read' | 'buy' | 'wait';

interface Readable {
	releaseDate?: string;
	preorder?: boolean;
	/** Its first pages are, at least. */
	free?: boolean;
}

export interface Access {
	owned?: boolean;
	/** The user owns its publisher. */
	isEditor?: boolean;
	/** It is open to the user through the subscription. */
	subscribed?: boolean;
}

export const isReleased = ({ releaseDate }: { releaseDate?: string }, now = Date.now()) =>
	!releaseDate || Date.parse(releaseDate) <= now;

export function judgeReading(
	item: Readable,
	{ owned = false, isEditor = false, subscribed = false }: Access,
	now = Date.now()
): Verdict {
	const isTheirs = owned || isEditor;
	if (!isReleased(item, now)) return item.preorder && !isTheirs ? 'buy' : 'wait';
	return isTheirs || subscribed || item.free ? 'read' : 'buy';
}
