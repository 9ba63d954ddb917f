import { readDataJson, SURVEY_DATA_PATH, writeDataFile } from '#lib/core/files.ts';
import type { Notification, Survey } from '#lib/core/records.ts';
import { surveyFab } from '#lib/core/stores.ts';
import { windowState } from '#lib/core/time-window.ts';

const readSurvey = async () =>
	(await readDataJson<{ surveyPopupData?: Survey }>(SURVEY_DATA_PATH))?.surveyPopupData;

/** Stores the newest survey, unless it starts before the stored one has ended. */
export async function saveSurvey(invitations: Notification[]): Promise<void> {
	const [newest] = invitations
		.map(({ data }) => data)
		.sort((a, b) => timeOf(b.startDate) - timeOf(a.startDate));
	if (!newest) return;
	const stored = await readSurvey();
	if (stored && timeOf(stored.endDate) >= timeOf(newest.startDate)) return;
	const { startDate, endDate, link, reward, desc } = newest;
	const surveyPopupData = { startDate, endDate, link, reward, desc, not_interested: false };
	await writeDataFile(SURVEY_DATA_PATH, { surveyPopupData });
}

/**
 * Shows the survey button on the home page while the survey is active, unless the user has declined it.
 */
export async function refreshSurveyFab(): Promise<void> {
	const survey = await readSurvey();
	surveyFab.set(survey !== undefined && !survey.not_interested && windowState(survey) === 'active');
}

const timeOf = (date = '') => new Date(date).getTime();
