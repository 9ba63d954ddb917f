import dayjs from 'dayjs';
import { get } from 'svelte/store';
import { getSeasonPassStatus, NO_SEASON_PASS } from '#lib/core/api/app.ts';
import {
	readDataJson,
	SEASON_PASS_DATA_PATH,
	SEASON_PASS_USER_PROGRESS_PATH,
	writeDataFile
} from '#lib/core/files.ts';
import {
	savePreference,
	SEASON_PASS_FAB_KEY,
	SEASON_PASS_INTRO_KEY,
	SEASON_PASS_KEY
} from '#lib/core/preferences.ts';
import type { SeasonPass } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { createStep } from './step.ts';

/**
 * Loads the current season and the user's progress. Until the service responds, the last saved state is
 * used.
 */
export const loadSeasonPassState = createStep(8000, load, () => get(stores.logged));

async function load(): Promise<boolean> {
	const [saved, progress] = await Promise.all([
		readDataJson<SeasonPass>(SEASON_PASS_DATA_PATH),
		readDataJson<SeasonPass>(SEASON_PASS_USER_PROGRESS_PATH)
	]);
	if (saved) stores.seasonPassData.set(saved);
	if (progress && !get(stores.seasonPassUserProgress)) stores.seasonPassUserProgress.set(progress);

	const known = get(stores.seasonPassUserProgress);
	const { data: pass, error, statusCode } = await getSeasonPassStatus();
	if (error) {
		if (pass === NO_SEASON_PASS) {
			showPass(false);
			stores.seasonPassStartDate.set('');
		}
		return statusCode !== 0;
	}

	const isNew = !saved?.startDate || !dayjs(pass.startDate).isSame(saved.startDate, 'day');
	// After the season's end, participants keep their choice whether the home page displays the pass
	// button.
	if (pass.finalResume && pass.activated && !isNew) stores.seasonPassActive.set(true);
	else if (pass.finalResume) showPass(pass.activated);
	else if (isNew) await openSeason();
	if (isNew || !get(stores.seasonPass)) await keepPass(pass);
	if (pass.activated) stores.seasonPassRewardsToRedeem.set(pass.rewardsToBeRedeemed === true);
	// If the progress was changed during the request, the response is outdated.
	if (get(stores.seasonPassUserProgress) === known) {
		stores.seasonPassUserProgress.set(pass.activated ? pass : '');
	}
	if (pass.startDate) stores.seasonPassStartDate.set(pass.startDate);
	return true;
}

function showPass(shown: boolean) {
	stores.seasonPassActive.set(shown);
	stores.seasonPassFab.set(shown);
	void savePreference(SEASON_PASS_FAB_KEY, shown);
}

async function openSeason() {
	showPass(true);
	stores.seasonPass.set(false);
	stores.seasonPassIntro.set(true);
	await Promise.all([
		savePreference(SEASON_PASS_KEY, false),
		savePreference(SEASON_PASS_INTRO_KEY, true)
	]);
}

async function keepPass(pass: SeasonPass) {
	stores.seasonPassData.set(pass);
	await writeDataFile(SEASON_PASS_DATA_PATH, pass);
}
