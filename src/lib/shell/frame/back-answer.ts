import { page } from '$app/state';
import { get } from 'svelte/store';
import { goBack } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { audioPlayer, backButtonLocked, dismissOnBack } from '#lib/core/stores.ts';
import { showNotice } from '#lib/core/notice.ts';
import { exitApp } from '#lib/platform/app.ts';
import { chooseBackAnswer } from './back-rules.ts';

const EXIT_WINDOW_MS = 2500;

let exitTimer: ReturnType<typeof setTimeout> | undefined;

export function cancelExitWarning(): void {
	clearTimeout(exitTimer);
	exitTimer = undefined;
}

const ANSWERS = {
	nothing: () => {},
	'stop-media': () => audioPlayer.update((player) => ({ ...player, playing: false })),
	dismiss: () => dismissOnBack.set(false),
	back: () => goBack(),
	warn: () => {
		showNotice(get(t)('ctx.home.exit'));
		exitTimer = setTimeout(cancelExitWarning, EXIT_WINDOW_MS);
	},
	exit: () => exitApp()
};

/** Default handler of the hardware back button. */
export function answerBackButton(): void {
	const answer = chooseBackAnswer({
		locked: get(backButtonLocked),
		playing: get(audioPlayer).playing,
		dismissible: get(dismissOnBack),
		route: page.route.id,
		popupOpen: Object.keys(page.state).length > 0,
		warned: exitTimer !== undefined
	});
	void ANSWERS[answer]();
}
