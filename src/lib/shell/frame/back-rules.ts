const LOGIN_HELP_ROUTES = ['/contact-us', '/forgot-password'];

interface Situation {
	locked: boolean;
	playing: boolean;
	dismissible: boolean;
	route: string | null;
	/** The page state holds something, so that a step back closes it. */
	popupOpen: boolean;
	/** The user has just been told that another press leaves the app. */
	warned: boolean;
}

export function chooseBackAnswer(now: Situation) {
	if (now.locked) return 'nothing';
	if (now.playing) return 'stop-media';
	if (now.dismissible) return 'dismiss';
	if (LOGIN_HELP_ROUTES.includes(now.route ?? '')) return 'login';
	if (now.route !== '/home' || now.popupOpen) return 'back';
	return now.warned ? 'exit' : 'warn';
}
