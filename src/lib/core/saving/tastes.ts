import { saveOnboardingPreferences } from '../api/users.ts';
import { tell } from './changes.ts';
import type { OnboardingPreferences } from '../records.ts';
import { isRefusal, Waiting } from './waiting.ts';

/** The signed-in user's, until the service has them. */
const answers = () => new Waiting<OnboardingPreferences>('tastes', 'answers');

/** Tells the service what a new user likes to read, which their home is made of. */
export async function saveTastes(tastes: OnboardingPreferences): Promise<void> {
	await answers().keep(tastes);
	await sendTastes();
}

export async function sendTastes(): Promise<void> {
	const kept = answers();
	const tastes = await kept.read();
	if (!tastes) return;
	const answer = await saveOnboardingPreferences(tastes);
	if (!answer.error) tell('tastes', {});
	if (!answer.error || isRefusal(answer)) await kept.forget();
}
