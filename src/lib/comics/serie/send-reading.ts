import { getOngoingLibrary } from '#lib/core/api/app.ts';
import { convert } from '#lib/core/api/responses.ts';
import type { Failure } from '#lib/core/api/request.ts';
import { saveReaderSettings, saveReadingProgress, setLibraryStatus } from '#lib/core/api/series.ts';
import type { LibraryFormat, LibraryUserData, Position, ReadingStatus } from '#lib/core/records.ts';
import { storesProgress } from '#lib/core/series.ts';
import { addFormat, loadUserData, changeLibraryRecord, cachedSerie } from './user-records.ts';
import { isFurther, isLater, isSamePlace } from './read-places.ts';

/** Fields of the library record that the reader changes. */
export type Reading = Pick<LibraryUserData, 'lastRead' | 'progress' | 'readerSettings'>;

/** Time at which a page was read, with the state of the library record at that time. */
export interface Moment {
	/** ISO string. */
	date: string;
	/** Positions that this device has loaded or sent. Any other position comes from another device. */
	known: Position[];
	/** Reading status when the page was read. Undefined once the user has chosen another one. */
	status?: ReadingStatus;
	/** Formats in the library when the page was read. Undefined once the user has removed one. */
	format?: LibraryFormat[];
}

export interface Unsent extends Moment {
	reading: Reading;
}

const refusal = (statusCode: number): Failure => ({ data: '', error: true, statusCode });
const NOT_IN_LIBRARY = refusal(404);
const READ_ON_ELSEWHERE = refusal(409);

/** Merges a change into the library record. `progress` never moves backwards. */
export function withReading(data: LibraryUserData, reading: Reading): LibraryUserData {
	const { progress } = data;
	const isBehind = progress && reading.progress && isFurther(progress, reading.progress);
	return { ...data, ...reading, ...(isBehind && { progress }) };
}

/** Returns the failed response, or undefined on success. */
export async function sendReading(pathName: string, unsent: Unsent): Promise<Failure | undefined> {
	// Loads the current record first, because the service would overwrite a newer position of another
	// device.
	const record = await loadUserData(pathName);
	if (record.error) return record;
	if (!storesProgress(record.data)) return NOT_IN_LIBRARY;

	const failure = await sendPlace(pathName, unsent, record.data);
	if (failure && failure !== READ_ON_ELSEWHERE) return failure;
	const { readerSettings } = unsent.reading;
	const answer =
		readerSettings && (await saveReaderSettings({ seriePath: pathName, readerSettings }));
	return answer?.error ? answer : failure;
}

async function sendPlace(
	seriePath: string,
	{ reading, date, known }: Unsent,
	own: LibraryUserData
): Promise<Failure | undefined> {
	const { lastRead } = reading;
	const { progress } = withReading(own, reading);
	if (!lastRead || !progress) return undefined;
	// Added before the request, because the service may save the position even if its response is lost.
	known.push(lastRead);

	const theirs = own.lastRead;
	if (theirs?.page && !known.some((place) => isSamePlace(place, theirs))) {
		const when = await loadReadingDate(seriePath);
		if (when.error) return when;
		if (isLater({ lastRead: theirs, date: when.data }, { lastRead, date })) {
			if (own.progress && !isFurther(progress, own.progress)) return READ_ON_ELSEWHERE;
			const place = { lastRead: theirs, date: when.data ?? date };
			const answer = await saveReadingProgress({ seriePath, ...place, progress });
			return answer.error ? answer : READ_ON_ELSEWHERE;
		}
	}
	const answer = await saveReadingProgress({ seriePath, lastRead, progress, date });
	return answer.error ? answer : undefined;
}

/** Only this list contains the time of the last change of a library record. */
const loadReadingDate = (pathName: string) =>
	convert(
		getOngoingLibrary({ limit: 10 }),
		({ page }) => page.find((serie) => serie.pathName === pathName)?.updatedAt
	);

/**
 * Sets the status "reading" and adds the digital format, unless the status or the formats have changed
 * since the page was read.
 */
export async function markAsReading(
	pathName: string,
	unsent: Unsent
): Promise<Failure | undefined> {
	if (!unsent.reading.lastRead) return undefined;
	const own = () => cachedSerie({ pathName }).userData ?? {};
	const { status = 'planToRead' } = own();
	if (status === unsent.status && status !== 'reading') {
		const answer = await changeLibraryRecord(
			pathName,
			(data) => ({ ...data, status: 'reading' }),
			() => setLibraryStatus({ seriePath: pathName, status: 'reading' })
		);
		if (answer.error) return answer;
	}
	// The user may have removed the series during the request.
	const isPaperOnly = (format?: LibraryFormat[]) => format?.includes('digital') === false;
	if (!isPaperOnly(unsent.format) || !isPaperOnly(own().format)) return undefined;
	const answer = await addFormat(pathName, 'digital', true);
	return answer.error ? answer : undefined;
}
