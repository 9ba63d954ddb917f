import type { LibraryUserData, Serie, Volume } from '#lib/core/records.ts';
import type { KnownSerie } from '#lib/comics/serie/known-serie.svelte.ts';
import { isReleased, readingVerdict, type Access } from '#lib/comics/serie/reading-verdict.ts';
import { currentTime } from '#lib/core/app-return.ts';
import { hasBegun } from '#lib/core/series.ts';
import { accessTo } from '#lib/comics/serie/volume-access.ts';

/** Action of the main button in a series' popup. */
export type MainAction =
	| { kind: 'continue' | 'manage' | 'track' | 'wish' }
	/** First volume to read; undefined if the volumes couldn't be loaded. */
	| { kind: 'read' | 'preview'; volume?: Volume }
	/** The next volume that the user can't read yet. */
	| { kind: 'buy' | 'preorder' | 'subscribe' | 'wait'; volume: Volume }
	/** No volume is released and there is no release date. */
	| { kind: 'soon' };

interface Situation {
	record: Pick<Serie, 'digital' | 'paper'>;
	userData: LibraryUserData;
	/** All volumes, including simultaneous publication. Undefined if loading has failed. */
	volumes: Volume[] | undefined;
	accessTo: (volume: Volume) => Access;
	/**
	 * Whether the user can read the whole series, with a subscription or because the publisher allows it.
	 */
	isOpen: boolean;
}

export function mainAction(
	{ record, userData, volumes, accessTo, isOpen }: Situation,
	now = currentTime()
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
		return readingVerdict(
			{ releaseDate, preorder, free: chapters[0]?.free },
			accessTo(volume),
			now
		);
	};
	const verdict = verdictOf(first);
	if (verdict === 'read') {
		const isFree =
			first.chapters.length > 0 && first.chapters.every(({ free, limited }) => free && !limited);
		const isWhole = isFree || others.length === 0 || purchased.length > 0 || isOpen;
		return { kind: isWhole ? 'read' : 'preview', volume: first };
	}
	// If the user owns later volumes only, start with the first of them.
	const owned = others.find((volume) => accessTo(volume).owned && verdictOf(volume) === 'read');
	if (owned) return { kind: 'read', volume: owned };
	if (verdict === 'wait') return { kind: 'wait', volume: first };
	if (!isReleased(first, now)) return { kind: 'preorder', volume: first };
	return { kind: first.subscription ? 'subscribe' : 'buy', volume: first };
}

/** Returns undefined while the necessary data is loading. */
export function mainActionOf(serie: KnownSerie): MainAction | undefined {
	const { record, userData, ready, volumesFailed, subscribed, isMiro } = serie;
	// If the user has started reading, nothing else needs to be loaded.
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
