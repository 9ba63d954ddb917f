interface Situation {
	locked: boolean;
	playing: boolean;
	dismissible: boolean;
	route: string | null;
	/** Whether the page state contains an open popup, which going back closes. */
	popupOpen: boolean;
	/** Whether the user was just told that pressing again closes the app. */
	warned: boolean;
}

export function chooseBackAnswer(now: Situation) {
	if (now.locked) return 'nothing';
	if (now.playing) return 'stop-media';
	if (now.dismissible) return 'dismiss';
	if (now.route !== '/home' || now.popupOpen) return 'back';
	return now.warned ? 'exit' : 'warn';
}
