/**
 * Resumes sending the user's pending changes after a sign-in or restart. Each module is imported
 * separately, to keep it out of the initial bundle.
 */
export function resumeWork(): void {
	// Importing the module moves a guest's drafts to the signed-in user.
	void import('#lib/core/saving/stored-drafts.svelte.ts');
	void import('#lib/comics/serie/reading-saving.ts').then((readings) => readings.sendReadings());
	void import('#lib/comics/serie/paper-saving.svelte.ts').then((marks) => marks.resumePaperMarks());
	void import('#lib/core/saving/own-profile.svelte.ts').then(({ ownProfile }) => ownProfile.save());
	void import('#lib/accounts/register/complete-profile.ts').then((made) => made.resumeProfile());
	void import('#lib/core/session/welcome-gift.ts').then((gift) => gift.resumeWelcomeGift());
	void import('#lib/core/saving/tastes.ts').then((tastes) => tastes.sendTastes());
	void import('#lib/shop/checkout/resume-payments.ts').then((shop) => shop.resumePayments());
}
