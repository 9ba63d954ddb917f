import type { LibraryUserData, Serie, Volume } from '#lib/core/records.ts';
import type { KnownSerie } from '#lib/comics/serie/known-serie.svelte.ts';
import { isReleased, judgeReading, type Access } from '#lib/comics/serie/reading-verdict.ts';
import { hasBegun } from '#lib/core/series.ts';
import { accessTo } from '#lib/comics/serie/volume-access.ts';

/** What the series' one big button does. */
export type MainAction =
	| { kind: 'continue' | 'manage' | 'track' | 'wish' }
	/** The volume to begin with; none where the volumes are not known. */
	| { kind: 'read' | 'preview'; volume?: Volume }
	/** The volume that stands in the way. */
	| { kind: 'buy' | 'preorder' | 'subscribe' | 'wait'; volume: Volume }
	/** Nothing has come out, and nobody knows when it will. */
	| { kind: 'soon' };

interface Situation {
	record: Pick<Serie, 'digital' | 'paper'>;
	userData: LibraryUserData;
	/** All of them, simultaneous publication too; nothing when they could not be loaded. */
	volumes: Volume[] | undefined;
	accessTo: (volume: Volume) => Access;
	/** The whole series is open to the user, by the subscription or by its publisher's choice. */
	isOpen: boolean;
}

export function mainAction(
	{ record, userData, volumes, accessTo, isOpen }: Situation,
	now = Date.now()
): MainAction {
	const { format = [], purchased = [] } = userData;
	if (!record.digital) {
		if (!record.paper) return { kind: 'wish' };
		return { kind: format.includes('paper') && !format.includes('digital') ? 'manage' : 'track' };
	}
	if (hasBegun(userData)) return { kind: 'continue' };
	if (!volumes) return { kind: 'read' };

	const [first, ...others] = volumes.toSorted((a, b) => a.number - b.number);
	if (!first) return { kind: 'soon' };
	const verdictOf = (volume: Volume) => {
		const { releaseDate, preorder, chapters } = volume;
		return judgeReading({ releaseDate, preorder, free: chapters[0]?.free }, accessTo(volume), now);
	};
	const verdict = verdictOf(first);
	if (verdict === 'read') {
		const isFree =
			first.chapters.length > 0 && first.chapters.every(({ free, limited }) => free && !limited);
		const isWhole = isFree || others.length === 0 || purchased.length > 0 || isOpen;
		return { kind: isWhole ? 'read' : 'preview', volume: first };
	}
	// Whoever began to collect in the middle reads there.
	const owned = others.find((volume) => accessTo(volume).owned && verdictOf(volume) === 'read');
	if (owned) return { kind: 'read', volume: owned };
	if (verdict === 'wait') return { kind: 'wait', volume: first };
	if (!isReleased(first, now)) return { kind: 'preorder', volume: first };
	return { kind: first.subscription ? 'subscribe' : 'buy', volume: first };
}

/** Nothing while it cannot be told yet. */
export function mainActionOf(serie: KnownSerie): MainAction | undefined {
	const { record, userData, ready, volumesFailed, subscribed, isMiro } = serie;
	// Whoever reads it needs to know no more.
	if (record.digital && hasBegun(userData)) return { kind: 'continue' };
	if (!ready || !(record.volumes || volumesFailed || !record.digital)) return undefined;
	return mainAction({
		record,
		userData,
		volumes: record.volumes,
		accessTo: (volume) => accessTo(serie, volume),
		isOpen: subscribed || isMiro
	});
}
