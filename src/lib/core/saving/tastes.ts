import { saveOnboardingPreferences } from '../api/users.ts';
import { emit } from './events.ts';
import type { OnboardingPreferences } from '../records.ts';
import { isPermanentFailure, UserFile } from './user-files.ts';

/** The user's answers about favourite genres, kept on the device until the service has saved them. */
const answers = () => new UserFile<OnboardingPreferences>('tastes', 'answers');

/** Saves what a new user likes to read; the service uses it for the home page. */
export async function saveTastes(tastes: OnboardingPreferences): Promise<void> {
	await answers().write(tastes);
	await send(tastes);
}

export async function sendTastes(): Promise<void> {
	const tastes = await answers().read();
	if (tastes) await send(tastes);
}

async function send(tastes: OnboardingPreferences): Promise<void> {
	const answer = await saveOnboardingPreferences(tastes);
	if (!answer.error) emit('tastes', {});
	if (!answer.error || isPermanentFailure(answer)) await answers().delete();
}
